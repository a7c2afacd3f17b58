import type { PadUnit } from '@meradin/domain/stock/stockUnits';
import type { Delivery, DeliveryLine } from '@meradin/wire/stock/deliveries';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { SheetHeader } from '../../kit/modal/SheetHeader';
import { PadPane } from '../../kit/pad/PadPane';
import { Note } from '../../kit/settings/Note';
import type { StockRow } from '../stockRows';
import { lineName } from './deliveryTexts';
import type { useDeliveryWrite } from './useDeliveryWrite';

/** Some goods of a delivery, which are put right or go back. */
export interface OpenLine {
  outletId: string;
  delivery: Delivery;
  line: DeliveryLine;
  row: StockRow | undefined;
  /** In which they are typed. */
  unit: PadUnit;
  /** From what came to what goes back, and back again. */
  onSwitch: () => void;
  onClose: () => void;
  onDone: (changed: Delivery) => void;
}

/** Their figures, the keys, what is asked about them, and the button. */
export function DeliveryPad(props: {
  about: OpenLine;
  sending: Pick<ReturnType<typeof useDeliveryWrite>, 'isFixed' | 'isBusy' | 'error'>;
  figures: ReactNode;
  keys: ReactNode;
  /** Gives way to the reason where nothing can be changed any more. */
  children: ReactNode;
  /** What is asked once a figure has changed. It never moves the keys: the next digit would be another one. */
  asked?: ReactNode;
  /** Above the button. */
  note?: ReactNode;
  label: string;
  isReady: boolean;
  onSend: () => void;
}) {
  const t = useT();
  const { delivery, line, row, onClose } = props.about;
  const { isFixed, isBusy, error } = props.sending;
  const isOffline = useOnlineStatus() === 'offline';
  return (
    <>
      <SheetHeader
        title={lineName(line, row)}
        subtitle={delivery.supplier_name}
        onClose={isFixed ? undefined : onClose}
        margin={16}
      />
      <PadPane
        keys={props.keys}
        foot={
          <>
            {!isFixed && !line.is_fixed && props.asked}
            {props.note}
            <PrimaryCta
              label={isOffline ? t('stock.save.offline') : isFixed ? t('stock.save.again') : props.label}
              busy={isBusy}
              disabled={!props.isReady || isOffline || line.is_fixed === true}
              onPress={props.onSend}
              testID="delivery-save"
            />
          </>
        }
      >
        <View style={styles.row}>{props.figures}</View>
        {isFixed ? (
          <Note tone="gold">{t('stock.unsure')}</Note>
        ) : line.is_fixed ? (
          <Note tone="gold">{t('error.code.deliveryInOtherUnit')}</Note>
        ) : (
          props.children
        )}
        {error && <Note tone="danger">{error}</Note>}
      </PadPane>
    </>
  );
}

export function ReturnChip({ selected, onPress }: { selected: boolean; onPress: () => void }) {
  const t = useT();
  return (
    <ChipRow>
      <SelectChip label={t('deliveries.return')} selected={selected} onPress={onPress} />
    </ChipRow>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
});
