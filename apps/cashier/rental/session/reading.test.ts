import { expect, test } from 'vitest';
import { anEvent, aRecord, clock } from '../../../../packages/domain/src/rental/session/record.fixture';
import { priceInPlay, priceNow } from './reading';

test.each([
  ['running', []],
  ['paused', [anEvent('paused', '20:10')]],
] as const)('a %s session says each second what it comes to, however rarely it is priced', (status, done) => {
  const record = { ...aRecord(), status, events: [...done] };
  const said = ({ timeTotal, activeSeconds }: ReturnType<typeof priceNow>) => [timeTotal, activeSeconds];
  const [from, to] = [clock('20:10'), clock('20:55')];
  const seconds = Array.from({ length: to - from }, (_, second) => from + second);
  expect(seconds.map((now) => said(priceInPlay({ record, status }, now)))).toEqual(
    seconds.map((now) => said(priceNow({ record }, now, true))),
  );
});
