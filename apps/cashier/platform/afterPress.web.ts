/**
 * Does at once what moves things on the screen, or after the press that is under way. A field loses the focus as soon as
 * a finger or mouse goes down: what moved away under it would get no click.
 */
export function afterPress(work: () => void): void {
  if (!document.querySelector(':active')) {
    work();
    return;
  }
  const ended = new AbortController();
  // The click comes right behind the first: the others have none.
  for (const end of ['mouseup', 'pointercancel', 'dragend'])
    addEventListener(
      end,
      () => {
        ended.abort();
        setTimeout(work);
      },
      { capture: true, signal: ended.signal },
    );
}
