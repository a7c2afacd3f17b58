/*
 * Pins down how the till reads the page's messages and writes its own: unusable input becomes
 * null, lesser faults are mended or dropped, and encoded text parses back to the same message.
 */
import { expect, test } from 'vitest';
import { encodeHostMessage, parseRuntimeMessage } from './messages';

const tea = { itemId: 'tea', qty: 2, modifierIds: [] };
/**
 * The first line is good, so a null shows that one bad line, such as qty 1000, sinks the round.
 */
const submit = (line: object) => ({ t: 'submit', cid: 'c1', lines: [tea, { ...tea, ...line }] });

test.each([
  ['ready', { t: 'ready' }],
  ['fail:no room', { t: 'fail', why: 'no room' }],
  ['fail', { t: 'fail', why: '' }],
  ['not json', null],
  [[{ t: 'ready' }], null],
  [{ t: 'toString' }, null],
  [
    { t: 'call', reason: 'waiter' },
    { t: 'call', reason: 'call' },
  ],
  [
    { t: 'haptic', kind: 'loud' },
    { t: 'haptic', kind: 'light' },
  ],
  [{ t: 'pong', n: '4' }, { t: 'pong' }],
  [{ t: 'check' }, null],
  [
    submit({ modifierIds: undefined, variantId: '', note: '', price: 1 }),
    { t: 'submit', cid: 'c1', lines: [tea, tea] },
  ],
  [submit({ qty: 0 }), null],
  [submit({ qty: 1000 }), null],
  [submit({ qty: 2.5 }), null],
  [submit({ modifierIds: [''] }), null],
  [{ t: 'submit', cid: 'c1', lines: [] }, null],
])('reads %j', (said, message) => {
  // Strings go in raw, the rest as JSON, which drops the undefined `modifierIds`; the reader then
  // fills in [].
  expect(parseRuntimeMessage(typeof said === 'string' ? said : JSON.stringify(said))).toEqual(message);
});

test('an exit counts whatever is wrong with its parts', () => {
  const round = { cid: 'c1', lines: [tea] };
  // One bad line costs the whole draft; c2 falls with its only line, while c1 stays and gains an
  // empty note.
  const exit = { t: 'exit', draft: { lines: [tea, {}] }, unsettled: [round, { cid: 'c2', lines: [{}] }] };
  expect(parseRuntimeMessage(JSON.stringify(exit))).toEqual({
    t: 'exit',
    unsettled: [{ ...round, note: '' }],
  });
});

test('nothing that an owner typed ends the script around it', () => {
  const name = { id: '</script>\u2028<!--', en: '', zh: '' };
  const bill = { t: 'bill', bill: { lines: [{ lineId: '1', name, qty: 1, amount: 5 }], total: 5 } } as const;
  // `as const` makes the lines readonly, but a bill takes a mutable array, hence the copy.
  const text = encodeHostMessage({ ...bill, bill: { ...bill.bill, lines: [...bill.bill.lines] } });
  expect(text).not.toMatch(/[<\u2028]/);
  expect(JSON.parse(text)).toEqual(bill);
});
