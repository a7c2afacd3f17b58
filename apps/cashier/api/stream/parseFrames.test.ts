/*
 * Checks how received text is cut into frames and a rest; in the third row a lone "\r" stays in
 * the rest, where the next piece can complete its line end.
 */
import { expect, test } from 'vitest';
import { parseFrames } from './parseFrames';

const frame = (data: string, event: string | null = null) => ({ event, data });

test.each([
  ['event: order.created\ndata: {"a":1}\n\ndata: {"b"', [frame('{"a":1}', 'order.created')], 'data: {"b"'],
  ['data: 1\r\n\r\ndata: 2\r\n\r\n', [frame('1'), frame('2')], ''],
  ['data: 1\r\n\r', [], 'data: 1\n\r'],
  [':\n\n:still here\n\n', [], ''],
  ['data:one\ndata:  two\nid: 7\n\n', [frame('one\n two')], ''],
  ['event: x\n\n', [], ''],
])('reads %j', (text, frames, rest) => {
  expect(parseFrames(text)).toEqual({ frames, rest });
});
