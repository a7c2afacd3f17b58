/*
 * Checks, for several kinds of entry, that a local customer is found, can be replaced by a server
 * id everywhere, and is taken out only where the rest still makes sense. Each row gives the fields
 * and what they become without the customer.
 */
import { expect, test } from 'vitest';
import type { OutboxEntry } from '../queue/entry';
import { customerRefsOf, withCustomerRef } from './customerRefs';

/**
 * The prefix matters: `isLocalCustomer` goes by `cust-local-`.
 */
const id = 'cust-local-1';

test.each<[OutboxEntry['kind'], object, alone: object]>([
  [
    'sale',
    { body: { customer_id: id, bon: { customer_id: id }, lines: [{ beneficiary_customer_id: id }, {}] } },
    { body: { bon: { customer_id: id }, lines: [{ beneficiary_missing: true }, {}] } },
  ],
  ['openTab', { body: { customer_id: id, customer_name: 'Budi' } }, { body: { customer_name: 'Budi' } }],
  ['attachTabCustomer', { customerId: id }, { customerId: null }],
  ['queueWrite', { body: { customer_id: id } }, { body: { customer_id: null } }],
  [
    'rentalTicket',
    { player: { new: { memberCustomerId: id } } },
    { player: { new: { memberCustomerId: null } } },
  ],
  ['createDebt', { customerId: id }, { customerId: id }],
  ['kelasAttendance', { mark: { walk_in: { customer_id: id } } }, { mark: { walk_in: { customer_id: id } } }],
])('%s names the customer, and goes on without where that makes sense', (kind, fields, alone) => {
  const entry = { kind, clientEventId: 'e1', enqueuedAt: '', ...fields } as unknown as OutboxEntry;
  // Listed once, even for the sale that names it three times.
  expect(customerRefsOf(entry)).toEqual([id]);
  expect(withCustomerRef(entry, id, null)).toEqual({ ...entry, ...alone });
  const known = withCustomerRef(entry, id, 'customer-1');
  // As many server ids as there were local ones, so no place was missed.
  expect([customerRefsOf(known), JSON.stringify(known).match(/customer-1/g)?.length]).toEqual([
    [],
    JSON.stringify(entry).match(/cust-local-1/g)?.length,
  ]);
  // The same object, as `detachLocalCustomer` tells changed entries by identity.
  expect(withCustomerRef(entry, 'cust-local-2', null)).toBe(entry);
});
