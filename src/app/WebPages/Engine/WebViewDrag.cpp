#include "WebPages/Engine/WebView.h"

// To the engine the mouse is a mouse, which selects text; on this phone it is the finger. Fields keep their drags, and so
// does whatever the page moves by itself.
QString WebView::dragScript()
{
    return QStringLiteral(R"js((() => {
        let drag = null, glide = 0, isTap = true;
        const listen = (name, handler) => addEventListener(name, event => event.isTrusted && handler(event), true);

        const pathOf = event => event.composedPath().filter(node => node instanceof Element);
        const scrollersOf = ({path, isAcross}) => {
            const overflow = element => element ? getComputedStyle(element)[isAcross ? "overflowX" : "overflowY"] : "visible";
            const page = [document.documentElement, document.body].map(overflow).find(value => value !== "visible");
            const inner = path.filter(element => element !== document.scrollingElement && /auto|scroll|overlay/.test(overflow(element)));
            return /hidden|clip/.test(page) || !document.scrollingElement ? inner : [...inner, document.scrollingElement];
        };
        // The innermost one that can move takes the whole drag.
        const scroll = (drag, distance) => {
            const moves = element => {
                const before = element.scrollLeft + element.scrollTop;
                const by = distance + (drag.pages ?? 0) * element.clientHeight;
                element.scrollBy({[drag.isAcross ? "left" : "top"]: by, behavior: "instant"});
                return element.scrollLeft + element.scrollTop !== before;
            };
            return drag.scroller ? moves(drag.scroller) : drag.scroller = scrollersOf(drag).find(moves);
        };
        const glideOn = (drag, speed, before) => glide = requestAnimationFrame(() => {
            const now = performance.now(), slower = speed * 0.998 ** (now - before), distance = (speed - slower) / 0.002;
            glide = 0;
            if (Math.abs(slower) > 0.05 && (scroll(drag, distance) || Math.abs(distance) < 1))
                glideOn(drag, slower, now);
        });
        const stop = () => {
            cancelAnimationFrame(glide);
            glide = 0;
        };

        listen("mousedown", press => {
            isTap = !glide;                             // one that stops the page opens nothing
            stop();
            const path = pathOf(press);
            const keepsDrags = element => element.matches("input, textarea, select") || element.isContentEditable
                || getComputedStyle(element).touchAction === "none";
            drag = press.button === 0 && !path.some(keepsDrags) ? {press, path, moves: [press]} : null;
        });
        listen("mousemove", move => {
            if (!drag || !(move.buttons & 1) || drag.press.defaultPrevented)
                return drag = null;
            if (!drag.axis) {
                const across = Math.abs(move.clientX - drag.press.clientX), down = Math.abs(move.clientY - drag.press.clientY);
                if (Math.max(across, down) < 10)
                    return;
                drag.isAcross = across > down;
                drag.axis = drag.isAcross ? "clientX" : "clientY";
                isTap = false;
                getSelection()?.removeAllRanges();
            }
            scroll(drag, drag.moves.at(-1)[drag.axis] - move[drag.axis]);
            drag.moves = [...drag.moves.filter(earlier => move.timeStamp - earlier.timeStamp < 100), move];
        });
        listen("mouseup", release => {
            const first = drag?.scroller && drag.moves.find(move => release.timeStamp - move.timeStamp < 100);
            if (first) {
                const speed = (first[drag.axis] - release[drag.axis]) / Math.max(16, release.timeStamp - first.timeStamp);
                glideOn(drag, Math.max(-3, Math.min(speed, 3)), performance.now());
            }
            drag = null;
        });
        listen("click", click => {
            if (!isTap && click.detail > 0) {           // not a key's
                click.preventDefault();
                click.stopImmediatePropagation();
            }
        });
        listen("wheel", wheel => {
            stop();
            if (wheel.altKey)                           // so the phone's window sends Page Up and Page Down; the engine adds its notch
                scroll({path: pathOf(wheel), pages: Math.sign(wheel.deltaY) * 0.9}, -wheel.deltaY);
        });
        listen("dragstart", event => drag && event.preventDefault());
        listen("selectstart", event => drag?.press.detail === 1 && event.preventDefault());     // a double click still selects
    })())js");
}
