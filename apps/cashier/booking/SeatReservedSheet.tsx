/*
 * Puts a doubt about a table before the user and leaves both answers to the caller. The reason in
 * why picks the title and, together with isKept, the question; a holder adds a box with their
 * name, time and party size. The sheet has no state and seats nobody itself. Closing it counts as
 * picking another table, so guests go ahead only by a press on the button beside.
 */
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../api/http/serverClock';
import { outletUtcOffsetMin } from '../api/outlet/outlets';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { fmtWall } from '../kit/format/clock';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { bookingTimeLabel } from '../tables/states/bookingTimeLabel';
import type { Holder, SeatDoubt } from './seatPlan';

/** Asks before guests sit down where others have reserved or sit already, or where nobody has cleaned. */
export function SeatReservedSheet(props: {
  code: string;
  outletId: string;
  guestName: string;
  why: SeatDoubt;
  /**
   * With null the box about the others is left out, and the question stands alone.
   */
  holder: Holder | null;
  /** When those who play there have played what they have paid or chosen. */
  playedUntil?: number | undefined;
  /** The table is to be promised to both, one after the other. */
  isKept?: boolean | undefined;
  onSeatAnyway: () => void;
  onPickOther: () => void;
}) {
  const t = useT();
  const { tonesGold } = useThemeOnly();
  const locale = useLocale();
  const { code, holder } = props;
  const time =
    holder && bookingTimeLabel(holder.reserved_for, clockNow(), locale, outletUtcOffsetMin(props.outletId));
  // The title gets this text whatever the reason is, so it is empty and not undefined when no end
  // is known.
  const until = props.playedUntil
    ? fmtWall(props.playedUntil, outletUtcOffsetMin(props.outletId), locale)
    : '';
  // A bill goes first: with why 'bill' the question is about that bill even if isKept is set. The
  // other reasons share two questions and differ only in their titles.
  const question =
    props.why === 'bill'
      ? 'seat.bill.question'
      : props.isKept
        ? 'seat.keep.question'
        : 'seat.reserved.question';
  return (
    <ButtonSheet
      title={t(`seat.${props.why}.title`, { code, time: until })}
      width={440}
      onClose={props.onPickOther}
      beside={
        <GhostButton testID="seat-reserved-anyway" onPress={props.onSeatAnyway} style={styles.button}>
          {t(props.why === 'bill' ? 'seat.bill.theirs' : 'seat.reserved.seatAnyway')}
        </GhostButton>
      }
      testID="seat-reserved-other"
      label={t('seat.reserved.pickOther')}
      onPress={props.onPickOther}
    >
      <View testID="seat-reserved" style={styles.body}>
        {holder && time && (
          <View style={[styles.holder, { backgroundColor: tonesGold.bg }]}>
            <Text style={[styles.text, { color: tonesGold.fg }]}>
              {t('seat.reserved.holder', { name: holder.contact_name, time, n: holder.party_size })}
            </Text>
          </View>
        )}
        <Text style={styles.text}>{t(question, { guest: props.guestName, code })}</Text>
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 12 },
  holder: { padding: 14, borderRadius: 14 },
  text: { fontSize: 15, lineHeight: 21 },
  button: { flex: 1 },
});
