/*
 * English alerts for guests who want a waiter or the bill.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './waiterCalls.id';

/**
 * The NoTable variants serve calls without a table, where {table} would stay unfilled.
 */
export const texts: SameKeys<typeof indonesian> = {
  'meja.waiterCall.call': 'Table {table} is calling a waiter',
  'meja.waiterCall.bill': 'Table {table} asks for the bill',
  'meja.waiterCall.callNoTable': 'Guests are calling a waiter',
  'meja.waiterCall.billNoTable': 'Guests ask for the bill',
};
