import type { DisplayCart } from '@meradin/wire/device/customerDisplay';
import { useEffect } from 'react';
import { createStore } from '../platform/createStore';
import type { DueRow } from './DueHead';

/** What a payment asks of its guest at this moment. */
export interface Asked {
  /** Whose bill it is. */
  title: string;
  /** What the sum is made of. */
  facts?: readonly DueRow[] | undefined;
  due: number;
  /** What vouchers and parts leave of it. */
  open: number;
  /** What the guest reads of it, where that is an order with its lines. */
  paper?: ((open: number, locale: string) => DisplayCart | null) | undefined;
}

/** "paid" while the change is counted. */
export const askedNow = createStore<Asked | 'paid' | null>(null);

/** Whoever shows the sum to guests has it from here, whatever they pay for. */
export function useTellAsked({ title, facts, due, open, paper }: Asked, isPaid: boolean): void {
  useEffect(
    () => askedNow.set(isPaid ? 'paid' : { title, facts, due, open, paper }),
    [title, facts, due, open, paper, isPaid],
  );
  useEffect(() => () => askedNow.set(null), []);
}
