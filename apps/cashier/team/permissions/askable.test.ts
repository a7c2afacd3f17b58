import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { ASKABLE, type AskableKey } from '@meradin/domain/access/askable';
import { CAP_LINE_CANCEL, CAP_LINE_CANCEL_PREPARED } from '@meradin/domain/access/permissions';
import { expect, test } from 'vitest';

const apps = join(import.meta.dirname, '../../..');

function sourcesOf(folder: string): string[] {
  return readdirSync(folder, { withFileTypes: true }).flatMap((entry) => {
    const path = join(folder, entry.name);
    if (entry.isDirectory()) return /^(node_modules|dist|\..*)$/.test(entry.name) ? [] : sourcesOf(path);
    const isCode = /\.tsx?$/.test(entry.name) && !/\.(test|fixture)\./.test(entry.name);
    return isCode ? [readFileSync(path, 'utf8')] : [];
  });
}

/** Lines that the kitchen has have a dialog of their own, which knows them by these names. */
const NAMES: Partial<Record<AskableKey, string>> = {
  [CAP_LINE_CANCEL]: 'CAP_LINE_CANCEL',
  [CAP_LINE_CANCEL_PREPARED]: 'CAP_LINE_CANCEL_PREPARED',
};

test.each([
  [
    'till asks for a PIN',
    join(apps, 'cashier'),
    /useGuarded|askManager|ManagerPin|useCapMode|useApproved|useCorrection|LineCancel/,
  ],
  [
    'server takes somebody’s word',
    join(apps, 'server/src'),
    /permit|approvalOf|canWithPin|missRight|LineCancel/,
  ],
])('wherever a right can be had with a PIN, the %s', (_who, folder, asks) => {
  const asking = sourcesOf(folder).filter((source) => asks.test(source));
  const isKnown = (key: AskableKey) => {
    const name = NAMES[key] ?? `'${key}'`;
    return asking.some((source) => source.includes(name));
  };
  expect(ASKABLE.filter((key) => !isKnown(key))).toEqual([]);
});
