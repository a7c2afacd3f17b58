/*
 * Explains why nothing can be sold and offers the ways on that the caller allows. The wording
 * follows from whether a shift runs on another till and whether onStartShift is given. The panel
 * checks no permission itself: each button appears only with its callback. Joining and starting
 * share onStartShift, so the caller must know which of the two applies.
 */
import { StyleSheet, View } from 'react-native';
import type { RunningShift } from '../api/shift/shifts';
import { useLocale, useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { clockAt } from '../kit/format/clock';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** In the place of the selling screens, for tills that show other views without a shift. */
export function NoShiftPanel(props: {
  /** Of another till, which this one may join. */
  running?: RunningShift | null;
  /** Missing for whoever may not take money. */
  onStartShift?: (() => void) | undefined;
  /**
   * When missing, the link to the reports isn't drawn.
   */
  onOpenReports?: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  // Null and undefined both count as no running shift.
  const { running } = props;
  const theme = useThemeOnly();
  // A running shift goes first: its cashier and opening time are shown even to somebody who may
  // not join, just without the button. The text for those who may only read needs both to be
  // missing, the running shift and onStartShift. An empty cashier name is replaced like a missing
  // one, because of `||`.
  return (
    <View style={styles.area}>
      <View style={[styles.card, { backgroundColor: theme.surface }]}>
        <View style={[styles.symbol, { backgroundColor: theme.chip }]}>
          <I.History size={28} color={theme.textSub} />
        </View>
        <Text role="heading" style={styles.title}>
          {t(running ? 'shiftJoin.title' : 'noShift.title')}
        </Text>
        <MutedText style={styles.body}>
          {running
            ? t('shiftJoin.openedTpl', {
                name: running.cashierName || t('shift.takeover.unknownCashier'),
                time: clockAt(running.openedAt, locale),
              })
            : t(props.onStartShift ? 'noShift.body' : 'noShift.onlyRead')}
        </MutedText>
        {props.onStartShift && (
          <PrimaryCta
            label={t(running ? 'noShift.join' : 'noShift.start')}
            onPress={props.onStartShift}
            style={styles.wide}
          />
        )}
        {props.onOpenReports && (
          <Press onPress={props.onOpenReports} style={styles.reports}>
            <I.Chart size={18} color={theme.brandText} />
            <Text style={[styles.link, { color: theme.brandText }]}>{t('shiftSheet.reports')} ›</Text>
          </Press>
        )}
      </View>
    </View>
  );
}

/**
 * The card centres its children at their own width, so `wide` stretches the main button while the
 * reports link stays narrow. The gap above the buttons belongs to `body` and remains when there
 * are none.
 */
const styles = StyleSheet.create({
  area: { flex: 1, padding: 24, alignItems: 'center', justifyContent: 'center' },
  card: { width: '100%', maxWidth: 400, padding: 28, borderRadius: 24, alignItems: 'center' },
  symbol: { width: 64, height: 64, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  title: { marginTop: 20, fontSize: 22, lineHeight: 28, fontWeight: '700', textAlign: 'center' },
  body: { marginTop: 8, marginBottom: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  wide: { alignSelf: 'stretch' },
  reports: {
    height: 44,
    marginTop: 8,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  link: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
