import type { CatalogItem } from '@meradin/wire/catalog/items';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { dayLabel } from '../../kit/dates/dayLabel';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import type { PreorderMark } from '../../order/cartLine';
import { newMark } from './newMark';

/** Something is out, and its customer is still here: they can have it on another day. */
export function AskSheet(props: {
  /** What is out, and how much of it there is. */
  why: string;
  item: Pick<CatalogItem, 'preorder_lead_days'>;
  onOrder: (mark: PreorderMark) => void;
  /** More may be sold than was counted, and customers rarely wait for it: it is likely to lie on the counter. */
  onTake?: (() => void) | undefined;
  /** What else can be done about it, the likelier first. */
  others: readonly { label: string; onPress: () => void }[];
  onClose: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  const mark = newMark(useTitipanSettings(useTillOutlet()?.id), props.item);
  const { onClose, onTake } = props;
  const then = (act: () => void) => () => {
    onClose();
    act();
  };
  const order = then(() => props.onOrder(mark));
  const ask = t('preorderCart.ask', { day: dayLabel(mark.readyDate, locale) });
  return (
    <ModalSheet title={props.why} titleLines={3} width={420} onClose={onClose}>
      <View style={styles.ways}>
        {onTake ? (
          <>
            <PrimaryCta label={t('preorderCart.takeOne')} onPress={then(onTake)} />
            <GhostButton testID="preorder-ask" icon={I.Calendar} onPress={order} style={styles.other}>
              {ask}
            </GhostButton>
          </>
        ) : (
          <PrimaryCta testID="preorder-ask" icon={I.Calendar} label={ask} onPress={order} />
        )}
        {props.others.map(({ label, onPress }) => (
          <GhostButton key={label} onPress={then(onPress)} style={styles.other}>
            {label}
          </GhostButton>
        ))}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ ways: { gap: 8, paddingTop: 4 }, other: { minHeight: 52 } });
