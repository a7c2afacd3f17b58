import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { importsOf } from '../../../scripts/imports.mjs';

const till = 'apps/cashier/';
const base = join(import.meta.dirname, '../../..');

/** Each of them sees to it that the keys in it can be pressed. */
const FRAMES = [
  'ModalSheet',
  'ButtonSheet',
  'PadPane',
  'PadScrollView',
  'CloseColumns',
  'DeliveryPad',
  'PageFrame',
  'PhoneGateFrame',
  'PhonePadForm',
];

/** Only a tablet has room for these, where all of a page scrolls. */
const ON_TABLETS = ['rental/tariff/PricePad.tsx', 'session/gate/Login.tsx', 'shift/open/OpenShiftCard.tsx'];

const draws = (text: string, names: readonly string[]) =>
  names.some((name) => new RegExp(`<${name}\\b`).test(text));

/** The places that the journeys with keys open, by the names that stand there. */
const openedPlaces = (): string[] =>
  readdirSync(import.meta.dirname)
    .filter((file) => /^keys.*\.journey\.ts$/.test(file))
    .map((file) => readFileSync(join(import.meta.dirname, file), 'utf8'))
    .flatMap((text) => [...text.matchAll(/'([\w/]+\.tsx)[^']*': \{/g)].map(([, place]) => place!));

/** The files in which keys meet their frame, those whose keys never get one, and those that a journey opens. */
export function findKeyPlaces(): { framed: string[]; bare: string[]; opened: Set<string> } {
  const files = readdirSync(join(base, till), { recursive: true, encoding: 'utf8' })
    .map((file) => file.replaceAll('\\', '/'))
    .filter(
      (file) => file.endsWith('.tsx') && !/node_modules|^dist|^gallery|^playground|\.test\./.test(file),
    );
  const drawnBy = new Map<string, string[]>();
  const framed = new Set<string>();
  for (const file of files) {
    const { text, imports } = importsOf(base, till + file);
    if (draws(text, FRAMES)) framed.add(file);
    for (const { names, targets } of imports) {
      if (!draws(text, names)) continue;
      for (const target of targets) {
        const part = target.replace(till, '');
        drawnBy.set(part, [...(drawnBy.get(part) ?? []), file]);
      }
    }
  }
  const found = { framed: new Set<string>(), bare: new Set<string>() };
  const withKeys = new Set(['kit/pad/PadGrid.tsx']);
  for (const part of withKeys) {
    const users = drawnBy.get(part) ?? [];
    if (users.length === 0 && !part.startsWith('kit/')) found.bare.add(part);
    for (const user of users) {
      if (framed.has(user)) found.framed.add(user);
      else if (!ON_TABLETS.includes(user)) withKeys.add(user);
    }
  }
  return { framed: [...found.framed].sort(), bare: [...found.bare].sort(), opened: new Set(openedPlaces()) };
}
