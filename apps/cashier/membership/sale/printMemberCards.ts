import type { MembershipRow } from '@meradin/wire/membership/memberships';
import { clockNow } from '../../api/http/serverClock';
import { peekMemberSettings } from '../../api/membership/memberSettings';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { Cart } from '../../cart/cart';
import { ensureCanPrint } from '../../printer/printSupport';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { type MemberCard, printMemberCard } from './memberSlips';

type Person = Pick<MemberCard, 'memberName' | 'memberNo' | 'planName' | 'endsOn'> & { key: string };

/** Those that a paid cart has made members, each once. Whoever renews has a card. */
export function newMembersOf(cart: Pick<Cart, 'order' | 'customer'>): Person[] {
  const people = new Map<string, Person>();
  for (const { id, name: planName, member } of cart.order) {
    const person = member?.beneficiary ?? cart.customer;
    if (!member?.memberNo || !person) continue;
    const { memberNo, claim } = member;
    people.set(memberNo, {
      key: id,
      memberName: person.name,
      memberNo,
      planName,
      ...(claim && { endsOn: claim.endsOn }),
    });
  }
  return [...people.values()];
}

export const printsCardsByItself = (outletId: string): boolean =>
  peekMemberSettings(outletId)?.print_card_on_sale === true;

/** For each new member of a paid cart, where the outlet wants cards on paper. */
export function printMemberCards(cart: Cart): void {
  const outlet = getTillOutlet();
  if (outlet && printsCardsByItself(outlet.id)) printCards(newMembersOf(cart));
}

/** For somebody who has lost theirs, or came along from before this till. */
export const printCardOf = ({ id, customer_name, member_no, plan_name, ends_on }: MembershipRow): void =>
  printCards([
    {
      key: `${id}:${clockNow()}`,
      memberName: customer_name,
      memberNo: member_no,
      planName: plan_name,
      endsOn: ends_on,
    },
  ]);

export function printCards(people: readonly Person[]): void {
  const outletName = getTillOutlet()?.name ?? '';
  if (people.length === 0 || !ensureCanPrint()) return;
  for (const { key, ...person } of people) {
    const about = { tenantName: printedBusinessName(outletName), outletName };
    void printMemberCard({ ...about, ...person }, `member-card:${key}`);
  }
}
