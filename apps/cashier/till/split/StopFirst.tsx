import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { Note } from '../../kit/settings/Note';
import type { PlayingOnBill } from '../../rental/bill/playing';
import { unitCodeOf } from '../../rental/session/unitCode';

/** Equal shares of a bill on which somebody still plays would leave nobody to pay for the time. */
export function StopFirst(
  props: Pick<PlayingOnBill, 'sessions'> & {
    /** By what each guest had, the bill can be shared while they play. */
    canSplitItems: boolean;
    onStop: () => void;
  },
) {
  const { sessions, canSplitItems, onStop } = props;
  const t = useT();
  const units = sessions.map(({ table_id }) => unitCodeOf(table_id)).join(', ');
  return (
    <View style={styles.page}>
      <View style={styles.about}>
        <Note tone="gold">{t(canSplitItems ? 'split.playingTpl' : 'split.playingPromoTpl', { units })}</Note>
      </View>
      <PrimaryCta testID="split-stop" label={t('split.stopFirst')} onPress={onStop} />
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, gap: 16 }, about: { flex: 1 } });
