/** The listener answers true when it used the press. For as long as the page is open. */
export function onEscapeKey(listener: () => boolean): void {
  const listen = (event: KeyboardEvent) => {
    // While Chinese is typed, Escape drops the unfinished characters.
    if (event.key !== 'Escape' || event.repeat || event.isComposing) return;
    if (listener()) event.preventDefault();
  };
  // On the way down: the toolkit's text fields keep their keys to themselves.
  document.addEventListener('keydown', listen, true);
}
