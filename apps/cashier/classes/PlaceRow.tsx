/*
 * Turns one enrolment into one row of a class list. PlaceRow chooses the second line of text: a
 * course fee still owed comes first, and otherwise placeText works it out from the status and then
 * from how the place is paid. The urgent flag that comes with the text only picks the colour. The
 * row keeps no state of its own; ticks and taps go straight to the callbacks, and the box follows
 * the status in the enrolment that is passed in.
 */
import type { KelasEnrolment } from '@meradin/wire/classes/classes';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { Tick } from '../kit/controls/Tick';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { memberDay } from '../membership/members/memberDay';

/** What pays for a place, and whether somebody should say something about it. */
export function placeText(
  { access, status, order_id, paid_with, until, sessions_left, makeup_of }: KelasEnrolment,
  t: Translate,
  locale: string,
): { text: string; isUrgent: boolean } {
  // The status comes before the payment: somebody who paid with a pass and did not come reads as a
  // no-show, not as the name of the pass.
  if (status === 'no_show') return { text: t('kelas.place.no_show'), isUrgent: true };
  if (status === 'excused') return { text: t('kelas.place.excused'), isUrgent: false };
  // An empty paid_with falls back to the general word, so the line is never blank for want of a
  // name.
  if (access === 'paket') {
    // Null means that nothing is counted, so it must not pass for zero. With 3 left the pass is
    // named; with 0, or a count below that, the text turns to the last-session one and becomes
    // urgent. The number at the end of the row is held at 0 in the same case.
    const isLast = sessions_left !== null && sessions_left <= 0;
    return { text: isLast ? t('kelas.place.last') : paid_with || t('kelas.place.paket'), isUrgent: isLast };
  }
  if (access === 'member') {
    // Without an end date this stays falsy, and the plan then stands alone instead of in the
    // template with a date.
    const date = until && memberDay(until, locale);
    const plan = paid_with || t('kelas.place.member');
    return { text: date ? t('kelas.place.untilTpl', { plan, date }) : plan, isUrgent: false };
  }
  if (access === 'kursus') {
    return { text: t(makeup_of ? 'kelas.place.makeup' : 'kelas.place.course'), isUrgent: false };
  }
  // Stands before the waiting list, so a trial that waits still reads as a trial.
  if (access === 'trial') return { text: t('kelas.place.trial'), isUrgent: false };
  if (status === 'waitlist') return { text: t('kelas.place.once'), isUrgent: false };
  // What is left has neither pass, membership, course nor trial behind it, so the order decides:
  // null gives the unpaid text and the urgent colour.
  return { text: t(order_id ? 'kelas.place.paid' : 'kelas.place.unpaid'), isUrgent: order_id === null };
}

/** Somebody in a class: a tick once they are here, a tap on the name for anything else. */
export function PlaceRow(props: {
  place: KelasEnrolment;
  /** A month of their course that isn't paid yet. */
  fee?: string | null | undefined;
  /** Missing before anybody can have come. */
  onTick?: (() => void) | undefined;
  onOpen?: (() => void) | undefined;
  lead?: ReactNode;
  children?: ReactNode;
}) {
  const { place, onTick } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const isHere = place.status === 'attended';
  // Holds the month itself, not a yes or no, because the text below puts it in. An excused, missed
  // or waiting lesson shows its own state instead of the fee.
  const owes = place.access === 'kursus' && (isHere || place.status === 'booked') && props.fee;
  const { text, isUrgent } = owes
    ? { text: t('kelas.place.feeTpl', { month: owes }), isUrgent: true }
    : placeText(place, t, locale);
  return (
    <View style={[styles.row, { borderColor: theme.rowRule }]}>
      {props.lead}
      {onTick && (
        <Press
          role="checkbox"
          checked={isHere}
          label={place.name}
          onPress={onTick}
          reach={{ left: 12 }}
          style={styles.box}
        >
          <Tick isOn={isHere} />
        </Press>
      )}
      <Press onPress={props.onOpen} disabled={!props.onOpen} style={styles.who}>
        <Text numberOfLines={1} style={styles.name}>
          {place.name || t('kelas.place.guest')}
        </Text>
        <Text
          numberOfLines={1}
          style={[styles.about, { color: isUrgent ? theme.tonesGold.fg : theme.textSub }]}
        >
          {text}
        </Text>
      </Press>
      {place.sessions_left !== null && (
        <Text style={[styles.left, { color: place.sessions_left <= 0 ? theme.tonesGold.fg : theme.text }]}>
          {Math.max(0, place.sessions_left)}
        </Text>
      )}
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 6, borderBottomWidth: 1 },
  box: { width: 36, height: 48, justifyContent: 'center' },
  who: { flex: 1, minWidth: 0, minHeight: 48, justifyContent: 'center' },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { fontSize: 13, lineHeight: 17, fontWeight: '500' },
  left: { fontSize: 18, lineHeight: 24, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
