import Type, { type Static } from 'typebox';
import { Amount } from '../fields.ts';

/** What is still open of a feature that somebody is about to switch off. */
export const OpenInModule = Type.Object({
  count: Type.Integer(),
  /** Customers owe it when they come back. */
  unpaid_minor: Amount,
  /** Paid ahead by customers. */
  held_minor: Amount,
});
export type OpenInModule = Static<typeof OpenInModule>;
