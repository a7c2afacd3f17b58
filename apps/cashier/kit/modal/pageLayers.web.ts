/** The modal windows in use. They lie in the page in the order in which they opened: only the last can be used. */
const layers = new Set<Element>();
const blocked = new Set<HTMLElement>();
/** What had the focus when the first of them opened. */
let outside: Element | null = null;

/** The body has the focus when nothing has, such as after a tap. */
const canTakeFocus = (element: Element | null) => !!element?.isConnected && element !== document.body;

const topLayer = () => [...document.body.children].findLast((child) => layers.has(child));

/** Gives the layer the focus and blocks all behind it for pointer, keyboard and screen reader, until it is closed. */
export function openLayer(layer: HTMLElement, opener: Element | null): () => void {
  if (layers.size === 0 && canTakeFocus(opener)) outside = opener;
  layers.add(layer);
  blockBehind();
  // The layer itself and not its first button, which an Enter would press; a field may have the focus already.
  if (!layer.contains(document.activeElement)) layer.focus();

  return () => {
    layers.delete(layer);
    blockBehind();
    const focus = document.activeElement;
    if (focus !== document.body && !layer.contains(focus)) return;
    // One sheet may have led to the next, and the button that opened this one be gone with the first.
    const next = canTakeFocus(opener) ? opener : (topLayer() ?? outside);
    if (next instanceof HTMLElement) next.focus();
  };
}

function blockBehind() {
  const top = topLayer();
  for (const child of document.body.children) {
    if (!(child instanceof HTMLElement)) continue;
    const behind = top !== undefined && child !== top;
    if (behind && !child.inert) {
      child.inert = true;
      blocked.add(child);
    } else if (!behind && blocked.delete(child)) {
      child.inert = false;
    }
  }
}
