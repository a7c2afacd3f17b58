import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey, type Start } from './harness';
import type { LocalServer } from './openServer';
import type { Past } from './servers';
import { button, startWork } from './startWork';

/** What a browser leaves of a small phone, all of it, and what it leaves of a tall one. */
export const UPRIGHT = [
  { width: 360, height: 510 },
  { width: 360, height: 640 },
  { width: 390, height: 720 },
];
export const WINDOWS = [...UPRIGHT, { width: 640, height: 330 }];
export const KEYS = [...'1234567890'];

/** Those of the names that no finger can press without scrolling. */
export const outOfReach = (page: Page, names: readonly string[]) =>
  page.evaluate((wanted) => {
    const isFree = (button: Element) => {
      const { left, width, top, bottom } = button.getBoundingClientRect();
      const at = (y: number) => document.elementFromPoint(left + width / 2, y);
      return [top + 3, bottom - 3].every((y) => button.contains(at(y)));
    };
    const free = [
      ...document.querySelectorAll('button, [role=button], [role=radio], [role=tab], [role=checkbox]'),
    ]
      .filter(isFree)
      .map((each) => each.getAttribute('aria-label') ?? each.textContent ?? '');
    return wanted.filter((name) => !free.some((label) => label.startsWith(name)));
  }, names);

/** In each window all keys, the button below them, and a name of each row that stands beside them. */
async function expectKeys(page: Page, what: string, { beside = [], isUpright }: KeyPlace): Promise<void> {
  await button(page, '0').waitFor();
  for (const window of isUpright ? UPRIGHT : WINDOWS) {
    await page.setViewportSize(window);
    // The sheet takes a moment to fit into the next window.
    const hidden = () => outOfReach(page, [...KEYS, ...beside]);
    await expect.poll(hidden, { message: `${what} at ${window.width} × ${window.height}` }).toEqual([]);
  }
  await page.setViewportSize(WINDOWS[0]!);
}

type Name = string | RegExp;

/** What opened last lies last in the page. */
export async function press(page: Page, ...names: Name[]): Promise<void> {
  for (const name of names) {
    const [first, ...others] = (['button', 'tab', 'radio', 'checkbox'] as const).map((role) =>
      page.getByRole(role, { name, exact: true }),
    );
    await others
      .reduce((found, other) => found.or(other), first!)
      .filter({ visible: true })
      .last()
      .click();
  }
}

export const leave = (page: Page) => page.keyboard.press('Escape');

/** Out of all sheets and pages, to where the tabs begin. */
export async function goHome(page: Page): Promise<void> {
  const back = page.getByRole('button', { name: /^Kembali/ }).filter({ visible: true });
  const sheet = page.getByRole('dialog').filter({ visible: true });
  await expect
    .poll(
      async () => {
        if (await sheet.count()) await leave(page);
        // It may have gone by itself meanwhile.
        else if (await back.count())
          await back
            .last()
            .click({ timeout: 1000 })
            .catch(() => undefined);
        return (await sheet.count()) + (await back.count());
      },
      { interval: 200 },
    )
    .toBe(0);
}

interface KeyPlace {
  /** What is pressed one after the other from the first page on; without it, all that is done there. */
  by: Name[] | ((page: Page, start: Start) => Promise<void>);
  /** What has to be pressed beside the keys. */
  beside?: string[];
  /** Turned on its side, the phone closes it. */
  isUpright?: boolean;
}

/** One line for each place with keys, by the file in which they meet their frame. */
export function keysJourney(
  name: string,
  begin: (page: Page, server: LocalServer) => Promise<void>,
  places: Record<string, KeyPlace>,
  business?: string,
  past?: readonly Past[],
): void {
  journey(
    `a low phone shows all keys ${name}`,
    async (start) => {
      const { page, server } = start;
      await begin(page, server);
      for (const [file, place] of Object.entries(places)) {
        const { by } = place;
        if (typeof by === 'function') await by(page, start);
        else {
          await goHome(page);
          await press(page, ...by);
        }
        await expectKeys(page, file, place);
      }
    },
    { size: 'phone', business, past },
  );
}

export const asRani = (page: Page, server: LocalServer) => startWork(page, server, 'Rani Puspita');
export const SHIFT = ['Lainnya', /^Shift/];
