/*
 * Makes provisional membership rows out of sales, so that a plan can be used at the door as soon
 * as it is sold. salesOf narrows queue entries to the sales of one outlet, and soldMemberships
 * turns each line that carries a claim into a row. The dates come from that claim and the plan
 * from the catalog item.
 */
import type { BillLine } from '@meradin/wire/bills/bills';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import { dateNow } from '../../api/http/serverClock';
import { liveCustomerId } from '../../api/outbox/ids/customerIds';
import type { OutboxEntry } from '../../api/outbox/queue/entry';

interface SaleBody {
  client_event_id: string;
  outlet_id: string;
  client_created_at?: string;
  customer_id?: string | null;
  lines: readonly BillLine[];
}

/** What a sale gives its customers, by what it says itself, until the server's list has it. */
export function soldMemberships(
  body: SaleBody,
  itemOf: (id: string) => CatalogItem | undefined,
  nameOf: (customerId: string) => string,
): MembershipRow[] {
  return body.lines.flatMap((line, index) => {
    const item = itemOf(line.item_id);
    const claim = line.member_claim;
    // With || an empty beneficiary falls back to the paying customer, as null does. If neither is
    // there, the line gives no row.
    const named = line.beneficiary_customer_id || body.customer_id;
    if (!claim || !item?.member || !named || line.beneficiary_missing) return [];
    const customer_id = liveCustomerId(named) ?? named;
    // The index is that of the line in the whole sale, skipped lines included: the third line of
    // sale "abc" gets "abc-2" even if the first two sell no membership. knownMemberships drops a
    // row whose id the server's list already has, so changing this form would show the membership
    // twice.
    return {
      id: `${body.client_event_id}-${index}`,
      customer_id,
      customer_name: nameOf(customer_id),
      customer_phone: null,
      plan_item_id: item.id,
      plan_name: item.name_localized['id-ID'] ?? line.kitchen_name ?? '',
      plan: item.member,
      member_no: line.member_no ?? '',
      kind: 'purchase',
      outlet_id: body.outlet_id,
      order_id: null,
      starts_on: claim.starts_on,
      ends_on: claim.ends_on,
      freezes: [],
      cancelled: false,
      sold_at: body.client_created_at ?? dateNow().toISOString(),
      visits_used: 0,
      cycle_start: claim.starts_on,
      last_checkin_at: null,
      class_access: item.member.class_access ?? 'none',
      class_item_ids: item.member.class_items ?? [],
      seq: -1,
    } satisfies MembershipRow;
  });
}

/** The sales of an outlet among what waits or was just taken. */
export const salesOf = (
  entries: readonly (Pick<OutboxEntry, 'kind'> & { body?: unknown })[],
  outletId: string,
): SaleBody[] =>
  entries
    .filter(({ kind }) => kind === 'sale')
    .map(({ body }) => body as SaleBody)
    .filter(({ outlet_id }) => outlet_id === outletId);
