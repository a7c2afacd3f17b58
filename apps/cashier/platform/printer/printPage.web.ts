/** Longer than anyone looks at a dialog; not every browser tells when it is closed. */
const GONE_AFTER_MS = 30_000;
/** Pictures and the page's own fonts need a moment. */
const SETTLE_MS = 50;

/** In a hidden frame, so that only it is printed. */
export const printPage: ((html: string) => void) | null = (html) => {
  const frame = document.createElement('iframe');
  frame.hidden = true;
  frame.srcdoc = html;
  const remove = () => frame.remove();
  frame.addEventListener('load', () => {
    const page = frame.contentWindow;
    if (!page) return remove();
    page.addEventListener('afterprint', remove);
    setTimeout(() => page.print(), SETTLE_MS);
  });
  document.body.append(frame);
  setTimeout(remove, GONE_AFTER_MS);
};
