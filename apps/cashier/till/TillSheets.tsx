import { BreakdownSheet } from './BreakdownSheet';
import { ActiveTabsSheet } from './bills/ActiveTabsSheet';
import { CancelLineSheet } from './cancel/CancelLineSheet';
import { DiscountSheet } from './DiscountSheet';
import { ItemSheet } from './ItemSheet';
import { KitchenOutputSheet } from './KitchenOutputSheet';
import { LineSheet } from './LineSheet';
import { MemberSheet } from './MemberSheet';
import { Parked } from './Parked';
import { PlaceSheet } from './PlaceSheet';
import { DepositSheet } from './pay/DepositSheet';
import { PaySheet } from './pay/PaySheet';
import { SizeSheet } from './SizeSheet';
import { SwitchTypeSheet } from './SwitchTypeSheet';
import { useOpenSheet } from './sheets';
import { WeightSheet } from './WeightSheet';

/** Draws the one sheet that is open, so that opening it redraws nothing else. */
export function TillSheets() {
  const sheet = useOpenSheet();
  switch (sheet?.kind) {
    case 'place':
      return <PlaceSheet {...sheet} />;
    case 'pay':
      return <PaySheet {...sheet} />;
    case 'deposit':
      return <DepositSheet {...sheet} />;
    case 'member':
      return <MemberSheet />;
    case 'discount':
      return <DiscountSheet />;
    case 'breakdown':
      return <BreakdownSheet />;
    case 'parked':
      return <Parked />;
    case 'openBills':
      return <ActiveTabsSheet />;
    case 'kitchenOutput':
      return <KitchenOutputSheet />;
    case 'switchType':
      return <SwitchTypeSheet {...sheet} />;
    case 'item':
      return <ItemSheet {...sheet} />;
    case 'size':
      return <SizeSheet {...sheet} />;
    case 'weight':
      return <WeightSheet {...sheet} />;
    case 'line':
      return <LineSheet {...sheet} />;
    case 'cancelLine':
      return <CancelLineSheet {...sheet} />;
    default:
      return null;
  }
}
