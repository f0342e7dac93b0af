// How the service's pages call the application.
let callbacks = 0;

function bridgeAddress(name, args, answered) {
    const call = {functionname: name, args: args.map(value => typeof value === "string" ? value : JSON.stringify(value))};
    if (answered) {
        call.success = "answer" + ++callbacks;
        window[call.success] = answered;
    }
    return "js2ios://" + encodeURIComponent(JSON.stringify(call));
}

function app(name, args = [], answered) { location.href = bridgeAddress(name, args, answered); }

// "login" or "getUserInfo": `known` gets the user, or null.
function askForUser(name, known) { app(name, [], answer => known(answer ? JSON.parse(answer) : null)); }

const $ = id => document.getElementById(id);
const given = new URLSearchParams(location.search);

function add(parent, tag, properties) { return parent.appendChild(Object.assign(document.createElement(tag), properties)); }

// Links that only call the application have no address, and the Tab key would pass them by.
addEventListener("load", () => document.querySelectorAll("a:not([href])").forEach(link => { link.href = "javascript:;"; }));
