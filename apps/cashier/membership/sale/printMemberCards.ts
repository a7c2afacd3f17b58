import { peekMemberSettings } from '../../api/membership/memberSettings';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { Cart } from '../../cart/cart';
import { ensureCanPrint } from '../../printer/printSupport';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { printMemberCard } from './memberSlips';

/** For each new member of a paid cart, where the outlet wants cards on paper. Whoever renews has one. */
export function printMemberCards(cart: Cart): void {
  const outlet = getTillOutlet();
  if (!outlet || !peekMemberSettings(outlet.id)?.print_card_on_sale || !ensureCanPrint()) return;
  for (const { id, name: planName, member } of cart.order) {
    const person = member?.beneficiary ?? cart.customer;
    if (!member?.memberNo || !person) continue;
    void printMemberCard(
      {
        tenantName: printedBusinessName(outlet.name),
        outletName: outlet.name,
        memberName: person.name,
        memberNo: member.memberNo,
        planName,
        ...(member.claim && { endsOn: member.claim.endsOn }),
      },
      `member-card:${id}`,
    );
  }
}
