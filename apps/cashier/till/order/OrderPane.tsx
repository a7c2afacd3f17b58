import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useIsSideways } from '../../kit/phone/useIsSideways';
import { useTillKind } from '../../order/tillKind';
import { PlayingStrip } from '../../rental/bill/PlayingStrip';
import { DirectHint } from '../../titipan/intake/DirectHint';
import { BillCheckNote } from '../billCheck/BillCheckNote';
import { OrderTypeChip, PlaceChip } from '../FnbBarOrder';
import { ChangeToGive } from '../pay/ChangeToGive';
import { useShownSale } from '../pay/lastSale';
import { PaidSale } from '../pay/PaidSale';
import { PaidElsewhere } from '../place/PaidElsewhere';
import { SeatedMember } from '../place/SeatedMember';
import { AlreadySent } from '../rounds/AlreadySent';
import { SentLines } from '../rounds/SentLines';
import { ExpectedVisit } from '../session/ExpectedVisit';
import { PaidAheadStrip } from '../session/PaidAheadStrip';
import { SessionAsk } from '../session/SessionAsk';
import { VisitMember } from '../session/VisitMember';
import { DraftLines } from './DraftLines';
import { GuestNote } from './GuestNote';
import { KitchenStatusLine } from './KitchenStatusLine';
import { OrderFoot } from './OrderFoot';
import { OrderHeader } from './OrderHeader';
import { OrderTabs, useOrderTab } from './OrderTabs';
import { openUnit } from './openUnit';
import { PartPaidNote } from './PartPaidNote';
import { ShopHeader } from './ShopHeader';

/** The order, read down as it is spoken: who, what, how much, pay. */
export function OrderPane({
  width,
  onClose,
}: {
  width: number;
  /** Where it lies over the menu. */
  onClose?: () => void;
}) {
  const [chosen, choose] = useState<'draft' | 'sent'>('draft');
  const tab = useOrderTab(chosen);
  const { hasRounds } = useTillKind();
  // A bill from before, when the outlet was of another kind.
  const isOnBill = useCart(({ orderId }) => orderId !== null);
  const isCafe = hasRounds || isOnBill;
  const Header = isCafe ? OrderHeader : ShopHeader;
  // A phone that lies on its side has no room for the lines above the sums.
  const isLow = useIsSideways();
  return (
    <View testID="order-pane" style={[styles.pane, { width }]}>
      <Header compact={width < 480} onClose={onClose} />
      <PaidSale width={width} />
      <UnlessPaid isLow={isLow}>
        <View style={styles.lines}>
          <ExpectedVisit />
          <VisitMember />
          <SeatedMember />
          <PaidElsewhere />
          <PaidAheadStrip />
          <SessionAsk />
          <GuestNote />
          <PartPaidNote />
          <BillCheckNote />
          <PlayingStrip compact={width < 480} onOpen={openUnit} />
          {isCafe && <OrderTabs tab={tab} onChoose={choose} />}
          {!isCafe && onClose && (
            <View style={styles.types}>
              <OrderTypeChip />
              <PlaceChip />
            </View>
          )}
          {tab === 'sent' ? (
            <SentLines />
          ) : (
            <>
              <AlreadySent onPress={() => choose('sent')} />
              <DraftLines />
            </>
          )}
        </View>
        <View style={isLow && styles.beside}>
          <DirectHint />
          <KitchenStatusLine />
          <ChangeToGive />
          <OrderFoot />
        </View>
      </UnlessPaid>
    </View>
  );
}

/** What it holds stays drawn, so that the next guest's first tap needn't wait for it, and isn't drawn anew. */
function UnlessPaid({ isLow, children }: { isLow: boolean; children: ReactNode }) {
  const isPaid = useShownSale() !== null;
  return <View style={[styles.order, isLow && styles.low, isPaid && styles.hidden]}>{children}</View>;
}

const styles = StyleSheet.create({
  pane: { flexShrink: 0, minHeight: 0, height: '100%' },
  order: { flex: 1, minHeight: 0 },
  low: { flexDirection: 'row' },
  hidden: { display: 'none' },
  lines: { flex: 1, minHeight: 0 },
  beside: { width: 360 },
  types: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingHorizontal: 16, paddingBottom: 8 },
});
