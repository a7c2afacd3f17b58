/** Where it stands over a figure, a field only lets people paste. */
export const PASTE_SPOT = 'data-paste-spot';

/** Whether keys that go there write a text, and are no business of pads and scanners. */
export const isTextField = (target: EventTarget | null) =>
  target instanceof HTMLElement &&
  !target.hasAttribute(PASTE_SPOT) &&
  (target.isContentEditable || /^(INPUT|TEXTAREA|SELECT)$/.test(target.tagName));
