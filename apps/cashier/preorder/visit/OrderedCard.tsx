/*
 * Shows one ordered thing as a card: its title and price above, the day it is ready and the way it
 * is paid below. The card changes nothing itself. The day button and the tabs report to the
 * parent, which has to pass a new `part` before another day or tab shows as chosen.
 */
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { PreorderMark } from '../../order/cartLine';
import type { OrderedPart } from './visitOf';

/** One thing that is ordered: when it is there, and when it is paid. */
export function OrderedCard(props: {
  part: OrderedPart;
  /** Of a deposit that is paid for several things. */
  share: number | undefined;
  /**
   * Carries no date: it only says that the day was pressed, and the caller has to know which part
   * this card stands for.
   */
  onDay: () => void;
  /**
   * Hears the id of the tab, one of `full`, `deposit` and `pickup`; the same id picks the label
   * from the translations.
   */
  onPay: (timing: PreorderMark['payTiming']) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  // `bill` is shown as it comes, and `share` stands beside it without being taken off. Only an
  // undefined share is hidden, so a share of 0 would still be written out.
  const { title, bill, mark } = props.part;
  // `useLocale` is a hook even inside this argument, so the line must run on each render and can't
  // move behind a condition.
  const day = dayLabel(mark.readyDate, useLocale());
  return (
    <View style={[styles.card, { backgroundColor: theme.surface }]}>
      <View style={styles.row}>
        <Text numberOfLines={2} style={styles.name}>
          {title}
        </Text>
        {props.share !== undefined && (
          <SubText style={styles.share}>{t('preorderPickup.dpTpl', { amount: fmtNum(props.share) })}</SubText>
        )}
        <Text style={styles.amount}>{fmtNum(bill)}</Text>
      </View>
      <View style={[styles.row, styles.wrap]}>
        <Press
          label={t('preorderCart.tag', { day })}
          onPress={props.onDay}
          style={[styles.day, { backgroundColor: theme.chip }]}
        >
          <I.Calendar size={18} color={theme.textSub} />
          <Text style={styles.date}>{day}</Text>
        </Press>
        <SegmentedTabs
          segments={(['full', 'deposit', 'pickup'] as const).map((id) => ({
            id,
            label: t(`preorderVisit.pay.${id}`),
          }))}
          value={mark.payTiming}
          onChange={props.onPay}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12, padding: 16, borderRadius: 16 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  wrap: { flexWrap: 'wrap' },
  name: { flex: 1, fontSize: 16, lineHeight: 20, fontWeight: '700' },
  share: { fontSize: 13, lineHeight: 18, fontWeight: '500', fontVariant: ['tabular-nums'] },
  amount: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  day: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 12,
  },
  date: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
