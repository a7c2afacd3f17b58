import { beforeEach, expect, test } from 'vitest';
import { clearClientErrors, getRecentErrors, recordClientError } from './clientErrors';

const messages = () => getRecentErrors().map(({ message }) => message);

beforeEach(clearClientErrors);

test('keeps the beginnings of the last ten, without what lets someone in', () => {
  for (let number = 1; number <= 11; number++) recordClientError(`${number}th ${'x'.repeat(250)}`);
  expect(messages().map((message) => message.split(' ')[0])).toEqual(
    Array.from({ length: 10 }, (_, index) => `${index + 2}th`),
  );
  expect(messages()[0]).toHaveLength(200);
  recordClientError('pin=4821 for 0812-3456-7890');
  expect(messages().at(-1)).not.toMatch(/4821|3456/);
});

test('hears of errors that nobody caught', () => {
  const error = new TypeError('x');
  globalThis.dispatchEvent(new ErrorEvent('error', { error, message: 'Uncaught' }));
  expect(messages()).toEqual(['TypeError: x']);
});
