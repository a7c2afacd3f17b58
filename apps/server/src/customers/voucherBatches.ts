/*
 * Makes vouchers many at a time, lists them by batch and ends them singly or by the batch. A batch
 * has no row of its own: it is the vouchers that share a key, so listing and ending both read all
 * the vouchers and sort them out by that key. Ending sets a status and deletes nothing, so ended
 * vouchers stay in the list.
 */
import { randomInt, randomUUID } from 'node:crypto';
import { NewVoucherBatch, VoucherBatch, VoucherBatchList } from '@meradin/wire/customers/voucherBatches';
import type { Callers } from '../core/callers.ts';
import { groups } from '../core/groups.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { alsoTake } from '../payment/paymentMethods.ts';
import { type VoucherRow, vouchers } from './vouchers.ts';

const who: Callers = { can: 'promotion.manage' };

/** Without those that look like another on a slip. */
const LETTERS = 'ACDEFGHJKLMNPQRTUVWXY3479';
/**
 * 25 characters in 8 places give about 150 billion codes. The characters have to stay capitals and
 * digits, since a typed code is capitalised before it is looked up.
 */
const LENGTH = 8;

export const voucherBatchRoutes = resource('voucher_batches', (route) => {
  route.get('/v1/voucher-batches', { who, answer: VoucherBatchList }, ({ db, now }) => ({
    batches: groups(db.list(vouchers), batchOf)
      .map(([id, made]) => viewOf(id, made, now))
      .reverse(),
  }));

  route.post(
    '/v1/voucher-batches',
    { who, body: NewVoucherBatch, answer: VoucherBatch },
    ({ db, body, now, publish }) => {
      const { count, value_minor, valid_to } = body;
      const batch = randomUUID();
      const made = Array.from({ length: count }, () =>
        db.insert(vouchers, {
          code: newCode(db),
          value_minor,
          status: 'unused',
          valid_from: null,
          valid_to,
          batch,
        }),
      );
      // Whoever gives them away wants them back.
      for (const { id } of db.list(outlets)) {
        if (alsoTake(db, id, 'voucher')) publish(id, { kind: 'settings_changed' });
      }
      return viewOf(batch, made, now);
    },
  );

  /** Lost, or given to the wrong person: nobody can pay with it any more. */
  route.post('/v1/vouchers/:code/end', { who }, ({ db, params }) => {
    const voucher = db.first(vouchers, { code: params.code }) ?? refuse(404, 'voucher_not_found');
    // One that is void already passes, so ending it twice is no error.
    if (voucher.status === 'used') refuse(422, 'voucher_used', { reason: voucher.status });
    db.update(vouchers, voucher.id, { status: 'void' });
  });

  /** Made with a wrong value: those that nobody has paid with are good no more. */
  route.post('/v1/voucher-batches/:batch/end', { who }, ({ db, params }) => {
    const made = db.list(vouchers).filter((voucher) => batchOf(voucher) === params.batch);
    if (made.length === 0) refuse(404, 'voucher_not_found');
    for (const { id, status } of made) {
      if (status === 'unused') db.update(vouchers, id, { status: 'void' });
    }
  });
});

/**
 * A voucher without a batch counts as a batch of one under its own id, and can be ended by that id
 * too.
 */
const batchOf = ({ id, batch }: VoucherRow): string => batch ?? id;

function newCode(db: Db): string {
  const code = Array.from({ length: LENGTH }, () => LETTERS[randomInt(LETTERS.length)]).join('');
  return db.first(vouchers, { code }) ? newCode(db) : code;
}

function viewOf(id: string, made: readonly VoucherRow[], now: string): VoucherBatch {
  // The vouchers of a batch are made with the same value and end, so the first speaks for all; the
  // list must not be empty.
  const { value_minor, valid_to } = made[0]!;
  // Expiry is worked out on reading and not stored. At the very moment of valid_to a voucher still
  // counts as unused.
  const isOver = valid_to !== null && valid_to < now;
  return {
    id,
    value_minor,
    valid_to,
    vouchers: made.map(({ id, code, status }) => ({
      id,
      code,
      status: isOver && status === 'unused' ? 'expired' : status,
    })),
  };
}
