import { isExpected, liveLinesOf, shownName } from '@meradin/domain/booking/day/types';
import { StyleSheet, View } from 'react-native';
import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { StaffAvatar } from '../../service/people/StaffAvatar';
import { anyoneWord } from '../anyoneWord';
import { newTotal } from './newTotal';

/** What was agreed: each service with its person and hour, what was paid ahead, and what else was said. */
export function VisitLines({ booking, day }: { booking: ShownBooking; day: ShownDay }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const outlet = useTillOutlet();
  const retaxed = isExpected(booking) || booking.status === 'arrived' ? newTotal(booking, outlet) : null;
  const lines = liveLinesOf(booking);
  const isGroup = new Set(lines.map(({ guest_no }) => guest_no)).size > 1;
  return (
    <>
      {lines.map((line) => {
        const person = day.staff.find((each) => each.id === line.staff_id);
        const minutes = Math.round((Date.parse(line.ends_at) - Date.parse(line.starts_at)) / 60_000);
        const name = person ? shownName(person) : (line.staff_name ?? anyoneWord(day.settings, t));
        const begins = fmtWall(Date.parse(line.starts_at), day.utc_offset_min, locale);
        const facts = [
          isGroup && (line.guest_name || t('booking.create.guestTpl', { n: line.guest_no })),
          person?.has_left
            ? `${name} (${t('people.left')})`
            : line.staff_off
              ? t('booking.create.offTpl', { name })
              : name,
          `${begins}, ${t('booking.create.mins', { min: minutes })}`,
          booking.paid_guests?.includes(line.guest_no) && t('booking.datang.hasPaid'),
        ];
        return (
          <View key={line.id} style={[styles.line, { borderColor: theme.rowRule }]}>
            {person && <StaffAvatar person={{ shortName: name, color: String(person.color) }} size={32} />}
            <View style={styles.grow}>
              <Text style={styles.name}>{line.name}</Text>
              <Text style={[styles.fact, { color: line.staff_off ? theme.tonesRose.fg : theme.textMuted }]}>
                {facts.filter(Boolean).join(' · ')}
              </Text>
            </View>
            <Text style={styles.price}>{fmtNum(line.price_snapshot_minor)}</Text>
          </View>
        );
      })}
      {(booking.dp_paid > 0 || (isExpected(booking) && (booking.dp_amount ?? 0) > 0)) && (
        <View style={styles.money}>
          <SubText style={styles.grow}>
            {booking.dp_paid === 0
              ? t('booking.detail.dpAsked')
              : booking.dp_outcome === 'credit'
                ? t('booking.detail.credit')
                : t('booking.detail.dpPaid')}
          </SubText>
          <Text style={styles.price}>{fmtIDR(booking.dp_paid || (booking.dp_amount ?? 0))}</Text>
        </View>
      )}
      {retaxed && (
        <Text testID="bk-rates" style={[styles.note, { color: theme.tonesGold.fg }]}>
          {t('booking.detail.ratesChanged', { before: fmtIDR(retaxed.before), now: fmtIDR(retaxed.now) })}
        </Text>
      )}
      {booking.note !== '' && <SubText style={styles.note}>{booking.note}</SubText>}
    </>
  );
}

const styles = StyleSheet.create({
  line: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  grow: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  fact: { fontSize: 13, lineHeight: 18 },
  price: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  money: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12 },
  note: { paddingVertical: 8, fontSize: 14, lineHeight: 20 },
});
