/*
 * Plays random rows of ticket sales and compares two ways to pay: one after another, or all at the
 * end. Both must come to the same overtime minutes, so no gap is charged twice or lost.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { aRecord } from '../session/record.fixture.ts';
import { type SoldTicket, ticketOvertime, ticketsLeft } from './ticketsAt.ts';

const game = fc.record({
  graceMinutes: fc.nat(10),
  roundingMinutes: fc.constantFrom(1, 15, 30),
  /** When each ticket was sold after the one before. */
  waits: fc.array(fc.integer({ min: 1, max: 200 }), { minLength: 1, maxLength: 6 }),
});

test('whoever pays each ticket at once and plays on owes as much as who pays all of them at the end', () => {
  const { terms, ...record } = aRecord();
  fc.assert(
    fc.property(game, ({ waits, ...rules }) => {
      const played = { ...record, terms: { ...terms, ticket: { ...rules, otTicketOvertime: true } } };
      let at = record.startedAt;
      // Reads `at` when it is called, so each ticket is sold at the current step.
      const ticket = (): SoldTicket => ({ sold_at: at, price: 20_000, duration_min: 60 });
      const all = [ticket()];
      let paid: readonly SoldTicket[] = [...all];
      let minutes = 0;
      for (const wait of waits) {
        at += wait * 60;
        all.push(ticket());
        // The flag keeps a ticket that has run out since the last sale. Without it that ticket
        // would be dropped, and the gap before the new one would go uncharged.
        paid = [...ticketsLeft(paid, played, at, true), ticket()];
        minutes += ticketOvertime(paid, played, at).minutes;
      }
      expect(minutes).toBe(ticketOvertime(all, played, at).minutes);
    }),
  );
});
