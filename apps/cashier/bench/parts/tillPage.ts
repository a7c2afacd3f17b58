import type { Page } from 'playwright-core';

/** The first element that answers to `selector`, as soon as its text is one that the pattern `text` fits. */
export interface Sight {
  selector: string;
  text?: string;
}

/** Gives a function that waits for the picture with `sight`, and says how long ago the last touch or key was then. */
export async function watchFor(page: Page, sight: Sight): Promise<() => Promise<number>> {
  const watch = await page.evaluateHandle(({ selector, text = '' }) => {
    const wanted = new RegExp(text);
    // Without any, the beginning of the page counts.
    let begun = 0;
    const note = ({ timeStamp }: Event) => {
      begun = timeStamp;
    };
    for (const kind of ['click', 'keydown']) addEventListener(kind, note, { capture: true });
    const shown = new Promise<number>((resolve, reject) => {
      setTimeout(() => reject(new Error(`The page never showed ${selector} ${text}`)), 20_000);
      const look = () => {
        const found = document.querySelector(selector);
        if (!found || !wanted.test(found.textContent)) return;
        changes.disconnect();
        for (const kind of ['click', 'keydown']) removeEventListener(kind, note, { capture: true });
        // A message that is sent while a frame is made arrives when the frame is done.
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => resolve(performance.now() - begun);
        requestAnimationFrame(() => port2.postMessage(0));
      };
      const changes = new MutationObserver(look);
      changes.observe(document, { subtree: true, childList: true, characterData: true, attributes: true });
      look();
    });
    return { shown };
  }, sight);
  return () => watch.evaluate(({ shown }) => shown);
}

/** From the touch or key that `act` ends with to the picture that shows `sight`, by the clock of the page. */
export async function timeUntil(page: Page, sight: Sight, act: () => Promise<unknown>): Promise<number> {
  const shown = await watchFor(page, sight);
  await act();
  return shown();
}

/** The longest time for which the page could not have drawn, from `act` until it shows `sight`. */
export async function longestPause(page: Page, sight: Sight, act: () => Promise<unknown>): Promise<number> {
  const watch = await page.evaluateHandle(() => {
    const pauses = { longest: 0, last: performance.now(), ends: false };
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      const now = performance.now();
      pauses.longest = Math.max(pauses.longest, now - pauses.last);
      pauses.last = now;
      if (!pauses.ends) port2.postMessage(0);
    };
    port2.postMessage(0);
    return pauses;
  });
  await timeUntil(page, sight, act);
  return watch.evaluate((pauses) => {
    pauses.ends = true;
    return pauses.longest;
  });
}
