/*
 * Checks both decisions about unsent work of another business: the reason it is held, and whether
 * entering a till leads to the mismatch route. Both are plain functions, so tables of input and
 * answer are enough.
 */
import type { Workplace } from '@meradin/wire/session/me';
import { expect, test } from 'vitest';
import { mismatchHeldNote, routeTillEntry } from './outboxMismatch';

/**
 * The outlets are empty objects behind a cast, as only their number differs between the cases.
 */
const business = (tenant_id: string, outlets: number, suspended = false) =>
  ({ tenant_id, suspended, outlets: Array.from({ length: outlets }, () => ({})) }) as Workplace;
const account = [business('cafe', 1), business('empty', 0), business('closed', 1, true)];

// 'sold' is in no list: that means 'unenterable' once the list is known, but null while it is
// loading or couldn't be fetched.
test.each([
  [null, account, 'unowned'],
  ['cafe', account, null],
  ['empty', account, 'unenterable'],
  ['closed', account, 'unenterable'],
  ['sold', account, 'unenterable'],
  ['sold', null, null],
  ['sold', 'loading', null],
] as const)('work of %s', (owner, access, note) => {
  expect(mismatchHeldNote(owner, access)).toBe(note);
});

test.each([
  ['cafe', 2, 'shop', 'mismatch'],
  ['cafe', 2, 'cafe', 'in'],
  ['cafe', 0, 'shop', 'in'],
  ['', 2, 'shop', 'in'],
])('entering %j with %i foreign writes, the oldest of %s', (tenant, foreignCount, owner, route) => {
  expect(routeTillEntry({ foreignCount, owner }, tenant).route).toBe(route);
});
