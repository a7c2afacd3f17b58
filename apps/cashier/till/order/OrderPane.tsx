import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BillCheckNote } from '../billCheck/BillCheckNote';
import { AlreadySent } from '../rounds/AlreadySent';
import { SentLines } from '../rounds/SentLines';
import { DraftLinesFlatList } from './DraftLinesFlatList';
import { KitchenStatusLine } from './KitchenStatusLine';
import { OrderFoot } from './OrderFoot';
import { OrderHeader } from './OrderHeader';
import { OrderTabs, useOrderTab } from './OrderTabs';
import { PartPaidNote } from './PartPaidNote';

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
  return (
    <View testID="order-pane" style={[styles.pane, { width }]}>
      <OrderHeader compact={width < 480} onClose={onClose} />
      <PartPaidNote />
      <BillCheckNote />
      <OrderTabs tab={tab} onChoose={choose} />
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

const styles = StyleSheet.create({ pane: { flexShrink: 0, minHeight: 0, height: '100%' } });
