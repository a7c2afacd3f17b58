import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useTillKind } from '../../order/tillKind';
import { PlayingStrip } from '../../rental/bill/PlayingStrip';
import { BillCheckNote } from '../billCheck/BillCheckNote';
import { OrderTypeChip, PlaceChip } from '../FnbBarOrder';
import { ChangeToGive } from '../pay/ChangeToGive';
import { AlreadySent } from '../rounds/AlreadySent';
import { SentLines } from '../rounds/SentLines';
import { DraftLinesFlatList } from './DraftLinesFlatList';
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
  width: number /** Where it lies over the menu. */;
  onClose?: () => void;
}) {
  const [chosen, choose] = useState<'draft' | 'sent'>('draft');
  const tab = useOrderTab(chosen);
  const { hasRounds } = useTillKind();
  // A bill from before, when the outlet was of another kind.
  const isOnBill = useCart(({ orderId }) => orderId !== null);
  const isCafe = hasRounds || isOnBill;
  const Header = isCafe ? OrderHeader : ShopHeader;
  return (
    <View testID="order-pane" style={[styles.pane, { width }]}>
      <Header compact={width < 480} onClose={onClose} />
      <ChangeToGive />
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
          <DraftLinesFlatList />
        </>
      )}
      <KitchenStatusLine />
      <OrderFoot />
    </View>
  );
}

const styles = StyleSheet.create({
  pane: { flexShrink: 0, minHeight: 0, height: '100%' },
  types: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingHorizontal: 16, paddingBottom: 8 },
});
