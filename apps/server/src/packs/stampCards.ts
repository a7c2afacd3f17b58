/*
 * Serves the stamp card over HTTP: a customer's card, the rules of the program, and the cards that
 * are below zero. Balances are summed from the stamp moves when asked for, and no route here
 * writes a move. Reading the rules stores nothing, while changing them first makes sure that there
 * is a row to change.
 */
import { USUAL_CARD } from '@meradin/domain/shift/stampCard';
import {
  StampAttention,
  StampCardAnswer,
  StampProgram,
  StampProgramAnswer,
  StampProgramChange,
} from '@meradin/wire/packs/stampCards';
import Type from 'typebox';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { customers } from '../customers/rows.ts';
import { changeProgram, stampCardOf, stampProgram, stampPrograms } from './stamps.ts';

const who = { can: 'sales.order.create' } as const;

export const stampCardRoutes = resource('stamp_cards', (route) => {
  route.get(
    '/v1/customers/:customer_id/stamp-cards',
    { who, answer: StampCardAnswer },
    ({ db, params, now }) => ({ card: stampCardOf(db, db.get(customers, params.customer_id).id, now) }),
  );

  route.get('/v1/stamp-card-program', { who, answer: StampProgramAnswer }, ({ db }) => ({
    program: stampProgram(db),
  }));

  route.patch(
    '/v1/stamp-card-program',
    {
      who: { can: 'settings.outlet.manage' },
      body: StampProgramChange,
      answer: StampProgram,
      tells: 'members_changed',
    },
    ({ db, body, now }) => {
      const { expected_version, client_event_id: _, ...change } = body;
      // Changing needs a stored row, so the first change puts in the usual card that readers were
      // shown until then.
      const before = db.first(stampPrograms, {}) ?? db.insert(stampPrograms, USUAL_CARD);
      // With version 3 stored, a change that expects 2 is refused; one that expects 3 leaves
      // version 4.
      if (before.version !== expected_version) refuse(409, 'stamp_settings_changed');
      // The old rules are kept until now, so earlier visits still count by them.
      return changeProgram(db, before, change, now);
    },
  );

  /** Cards that owe stamps: a till without a connection gave a reward too early. */
  route.get(
    '/v1/stamp-cards/attention',
    { who, query: Type.Object({}), answer: StampAttention },
    ({ db }) => ({
      items: db.select<{ customer_id: string; customer_name: string; balance: number }>(
        `SELECT customer_id, customers.name AS customer_name, SUM(stamps) AS balance FROM stamp_moves
         JOIN customers ON customers.id = stamp_moves.customer_id
         GROUP BY customer_id, customers.name HAVING SUM(stamps) < 0`,
      ),
    }),
  );
});
