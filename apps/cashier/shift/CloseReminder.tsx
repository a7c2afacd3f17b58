/*
 * Shows a notice when a shift runs on past closing time, with a button that puts it off and one
 * that leads to closing the shift. The component first gathers preference, permission, shift and
 * opening hours, then leaves early while a payment runs or the notice is put off, and lets
 * remindsToClose decide last. The time until which it is put off lies outside the component, so it
 * is shared and doesn't end with an unmount.
 */
import { remindsToClose } from '@meradin/domain/shift/closeReminder';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../api/http/serverClock';
import { useBoolPref } from '../api/outlet/settingsPrefs';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { usePaymentInProgress } from '../api/write/paymentInProgress';
import { useLocale, useT } from '../i18n/I18nProvider';
import { clockOfMinute, parseClock } from '../kit/format/clock';
import { I } from '../kit/icons/I';
import { Notice } from '../kit/notice/Notice';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { noticeMargins, SP } from '../kit/theme/spacing';
import { useThemeOnly } from '../kit/theme/useTheme';
import { createStore, useStore } from '../platform/createStore';
import { useMinuteNow } from '../sync/useMinuteNow';
import { withRentalHours, workedBy } from './autoCloseTime';
import { openCloseShift } from './close/isClosingShift';
import { useShift } from './ShiftContext';
import { useMayClose } from './useMayClose';

/**
 * Half an hour: put off at 22:10, the notice stays away until 22:40 and then returns if its
 * conditions still hold.
 */
const SNOOZE_MS = 30 * 60_000;
const OWN_MARGINS = { marginLeft: SP.md, marginRight: SP.md, marginTop: SP.sm };

/**
 * A time as clockNow() gives it, in milliseconds. The initial 0 is long past, so nothing is put
 * off at first.
 */
const quietUntil = createStore(0);

/** Of this device. On unless somebody has switched it off. */
export const useCloseReminderPref = () => useBoolPref('shift.closeReminder', true);

/** After closing time: the shift still runs, and somebody should count before they go home. */
export function CloseReminder({ inset }: { inset?: string }) {
  const t = useT();
  const locale = useLocale();
  const { bg, fg } = useThemeOnly().tonesGold;
  const { shift } = useShift();
  const outlet = useTillOutlet();
  const [isOn] = useCloseReminderPref();
  const mayClose = useMayClose();
  const isPaying = usePaymentInProgress();
  const snoozedUntil = useStore(quietUntil);
  // Without a parsed closing time there is no reminder. The banner turns the parts into minutes of
  // the day: 21:30 gives 21 * 60 + 30 = 1290.
  const closes = parseClock(outlet?.closes_at ?? '');
  // Gathers what doesn't depend on the minute, so that useMinuteNow can be told whether the time
  // matters at all.
  const isWatching = Boolean(isOn && mayClose && shift && closes);
  const now = useMinuteNow(isWatching);
  // A payment hides the notice without putting it off, so it can return right afterwards. Past
  // this line there is a shift, on which the `shift!` below relies.
  if (!isWatching || !closes || isPaying || now < snoozedUntil) return null;
  if (!remindsToClose(withRentalHours(outlet!), shift!.opened_at, now, workedBy(now, shift!))) return null;
  return (
    <Notice>
      <View role="alert" style={[styles.banner, { backgroundColor: bg }, noticeMargins(inset, OWN_MARGINS)]}>
        <I.Clock size={20} color={fg} />
        <Text style={[styles.text, { color: fg }]}>
          {t('closeReminder.textTpl', { time: clockOfMinute(closes.h * 60 + closes.m, locale) })}
        </Text>
        <View style={styles.buttons}>
          <Press onPress={() => quietUntil.set(clockNow() + SNOOZE_MS)} style={styles.button}>
            <Text style={[styles.label, { color: fg }]}>{t('closeReminder.later')}</Text>
          </Press>
          <Press onPress={openCloseShift} style={[styles.button, styles.main, { borderColor: fg }]}>
            <Text style={[styles.label, { color: fg }]}>{t('closeShift.title.preview')}</Text>
          </Press>
        </View>
      </View>
    </Notice>
  );
}

/**
 * On a narrow screen the buttons wrap below the text, and marginLeft 'auto' keeps them at the
 * right edge there too.
 */
const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 8,
    borderRadius: 14,
    paddingVertical: 8,
    paddingLeft: 14,
    paddingRight: 8,
  },
  text: { flexGrow: 1, flexBasis: 160, maxWidth: '100%', fontSize: 14, lineHeight: 19, fontWeight: '700' },
  buttons: { flexDirection: 'row', marginLeft: 'auto' },
  button: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 14, borderRadius: 12 },
  main: { borderWidth: 1.5 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
});
