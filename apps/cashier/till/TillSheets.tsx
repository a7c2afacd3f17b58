import { hasAhead } from '../cart/visitParts';
import { QuickItemSheet } from '../catalog/quickItem/QuickItemSheet';
import { MemberOwnerSheet } from '../membership/sale/MemberOwnerSheet';
import { AheadSheet } from '../preorder/visit/AheadSheet';
import { LongPlaySheet } from '../rental/bill/LongPlaySheet';
import { OthersPlaySheet } from '../rental/bill/OthersPlaySheet';
import { JoinSheet } from '../service/queue/JoinSheet';
import { BillCheckPreviewSheet } from './billCheck/BillCheckPreviewSheet';
import { ActiveTabsSheet } from './bills/ActiveTabsSheet';
import { BundleSheet } from './bundle/BundleSheet';
import { CancelLineSheet } from './cancel/CancelLineSheet';
import { DiscountSheet } from './discount/DiscountSheet';
import { CashierCustomizationSheet } from './line/CashierCustomizationSheet';
import { KgSheet } from './line/KgSheet';
import { LineDaySheet } from './line/LineDaySheet';
import { LineEditorSheet } from './line/LineEditorSheet';
import { QtySheet } from './line/QtySheet';
import { SerialPickSheet } from './line/SerialPickSheet';
import { SizeSheet } from './line/SizeSheet';
import { WeightSheet } from './line/WeightSheet';
import { OpenItemSheet } from './openItem/OpenItemSheet';
import { BreakdownSheet } from './order/BreakdownSheet';
import { KitchenOutputSheet } from './order/KitchenOutputSheet';
import { Parked } from './order/Parked';
import { SwitchTypeSheet } from './order/SwitchTypeSheet';
import { UnitOfOrder } from './order/UnitOfOrder';
import { AheadAtTableSheet } from './pay/AheadAtTableSheet';
import { CourseForSheet } from './pay/CourseForSheet';
import { DepositSheet } from './pay/DepositSheet';
import { LowPriceSheet } from './pay/LowPriceSheet';
import { PaySheet } from './pay/PaySheet';
import { RanOutSheet } from './pay/RanOutSheet';
import { VisitPaySheet } from './pay/VisitPaySheet';
import { WhoSheet } from './pay/WhoSheet';
import { DeliverySheet } from './place/DeliverySheet';
import { MemberSheet } from './place/MemberSheet';
import { PlaceSheet } from './place/PlaceSheet';
import { TakenTableSheet } from './place/TakenTableSheet';
import { LeaveQueueSheet } from './queue/LeaveQueueSheet';
import { SellNewItem } from './scan/SellNewItem';
import { PackageOwnerSheet } from './session/PackageOwnerSheet';
import { UseSessionSheet } from './session/UseSessionSheet';
import { closeSheet, showQueueNumber, useOpenSheet } from './sheets';
import { SplitSheet } from './split/SplitSheet';

/** Draws the one sheet that is open, so that opening it redraws nothing else. */
export function TillSheets() {
  const sheet = useOpenSheet();
  switch (sheet?.kind) {
    case 'place':
      return <PlaceSheet {...sheet} />;
    case 'takenTable':
      return <TakenTableSheet {...sheet} />;
    case 'address':
      return <DeliverySheet {...sheet} />;
    case 'ranOut':
      return <RanOutSheet {...sheet} />;
    case 'aheadAtTable':
      return <AheadAtTableSheet key={sheet.row.id} {...sheet} />;
    case 'who':
      return <WhoSheet {...sheet} />;
    case 'lowPrice':
      return <LowPriceSheet key={sheet.lineId} {...sheet} />;
    case 'useSession':
      return <UseSessionSheet key={sheet.lineId} {...sheet} />;
    case 'courseFor':
      return <CourseForSheet {...sheet} />;
    case 'packageOwner':
      return <PackageOwnerSheet {...sheet} />;
    case 'memberOwner':
      return <MemberOwnerSheet {...sheet} onClose={closeSheet} />;
    case 'pay':
      return hasAhead(sheet.bill.cart) ? <VisitPaySheet bill={sheet.bill} /> : <PaySheet {...sheet} />;
    case 'deposit':
      return <DepositSheet {...sheet} />;
    case 'joinQueue':
      return <JoinSheet given={sheet.given} onGiven={showQueueNumber} onClose={closeSheet} />;
    case 'leaveQueue':
      return <LeaveQueueSheet />;
    case 'split':
      return <SplitSheet />;
    case 'billCheck':
      return <BillCheckPreviewSheet {...sheet} />;
    case 'member':
      return <MemberSheet takesName />;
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
      return <CashierCustomizationSheet {...sheet} />;
    case 'size':
      return <SizeSheet {...sheet} />;
    case 'serial':
      return <SerialPickSheet {...sheet} />;
    case 'bundle':
      return <BundleSheet {...sheet} />;
    case 'quickItem':
      return sheet.barcode ? (
        <SellNewItem barcode={sheet.barcode} />
      ) : (
        <QuickItemSheet {...sheet} onClose={closeSheet} />
      );
    case 'weight':
      return <WeightSheet {...sheet} />;
    case 'kg':
      return <KgSheet {...sheet} />;
    case 'qty':
      return <QtySheet {...sheet} />;
    case 'line':
      return <LineEditorSheet {...sheet} />;
    case 'ahead':
      return (
        <AheadSheet
          onClose={closeSheet}
          onDone={() => {
            closeSheet();
            sheet.goOn();
          }}
        />
      );
    case 'day':
      return <LineDaySheet {...sheet} />;
    case 'openItem':
      return <OpenItemSheet />;
    case 'cancelLine':
      return <CancelLineSheet {...sheet} />;
    case 'longPlay':
      return <LongPlaySheet {...sheet} onClose={closeSheet} />;
    case 'othersPlay':
      return <OthersPlaySheet {...sheet} onClose={closeSheet} />;
    case 'unit':
      return <UnitOfOrder {...sheet} />;
    default:
      return null;
  }
}
