/** The listener answers true when it used the press. For as long as the page is open. */
export function onEscapeKey(listener: () => boolean): void {
  document.addEventListener('keydown', (event) => {
    if (event.key !== 'Escape' || event.defaultPrevented || event.repeat) return;
    // While Chinese is typed, Escape drops the unfinished characters.
    if (event.isComposing) return;
    if (listener()) event.preventDefault();
  });
}
