/*
 * Fetches one booking with its events and shows them as a single list, oldest first, together with
 * how the deposit was paid. Messages sent and events recorded come from two places in the answer
 * and are merged by their time. The link button asks the server for the customer's page and passes
 * it on by chat, by the share sheet or by copying, whichever is possible first. Texts on the
 * screen use the till's language, the message to the customer uses the outlet's.
 */
import { localDate } from '@meradin/domain/schedule/localDate';
import type { BookingDetail } from '@meradin/wire/booking/bookings';
import { StyleSheet, View } from 'react-native';
import { bookingLinkOnline, fetchBookingDetail } from '../../api/booking/bookings';
import { reachOf } from '../../api/http/serverAddress';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { customerWords } from '../../i18n/customerWords';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { GhostButton } from '../../kit/controls/GhostButton';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtWall } from '../../kit/format/clock';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useFetched } from '../../kit/load/useFetched';
import { pageReachKey } from '../../kit/media/reachTexts';
import { MutedText, SubText } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { type PaymentMethods, usePaymentMethods } from '../../payment/usePaymentMethods';
import { copyText } from '../../platform/media/copyText';
import { canShareText, shareText } from '../../platform/media/shareText';
import { requestSalesOf } from '../../shell/serviceRequests';
import { translateBookingError } from '../bookingError';
import { longDay } from '../schedule/outletDay';
import { chatWith } from './remind';

/** What happened to a booking so far, what the customer was told, and the page on which they can change it. */
export function HistoryPart(props: { id: string; utcOffsetMin: number; mayShare: boolean; version: string }) {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const { labelOf } = usePaymentMethods();
  const { id, utcOffsetMin } = props;
  // The request doesn't use the version. It stands beside the id so that a changed booking is
  // fetched again.
  const detail = useFetched(() => fetchBookingDetail(id), [id, props.version]);
  // Day and clock time at the outlet, not on the device: 05:00 UTC with an offset of 420 minutes
  // becomes 12:00 on the same date. The language is a parameter because the customer's may differ
  // from the till's.
  const dayAndTime = (at: string, inWords: string) =>
    [localDate(Date.parse(at), utcOffsetMin), fmtWall(Date.parse(at), utcOffsetMin, inWords)] as const;
  // With rotate the server is asked for a new link and the cashier is only told so. Without it the
  // link goes to the customer. Both buttons go through this one function, so a second press can't
  // overlap the first.
  const share = useOneAtATime(async (rotate: boolean) => {
    const booking = detail?.booking;
    if (!booking) return;
    try {
      const url = await bookingLinkOnline(id, rotate);
      const whyNot = pageReachKey(reachOf(url));
      // A link the customer can't open isn't sent. After a rotation this check is passed over,
      // since nothing goes out and the cashier still has to hear that the link was renewed.
      if (whyNot && !rotate) return toast.show(t(whyNot), { tone: 'warn', wrap: true });
      const { contact_name: name, contact_phone_e164: phone } = booking;
      // The message is put in the language set for the outlet's messages, and its day and time
      // must follow that one and not the locale of the screen.
      const written = await customerWords(getTillOutlet()?.message_locale);
      const [day, time] = dayAndTime(booking.starts_at, written.locale);
      const when = `${longDay(day, written.locale)}, ${time}`;
      const message = written.t('booking.detail.linkText', { name, when, url });
      // The order matters: rotation ends here without a message, a known phone number goes
      // straight to a chat, and copying is left for a device that can't share text.
      if (rotate) toast.show(t('booking.detail.linkRotated'), { tone: 'success' });
      else if (phone) await chatWith(phone, message);
      else if (canShareText()) await shareText(message, t('booking.detail.link'));
      else {
        await copyText(message);
        toast.show(t('booking.detail.linkCopied'), { tone: 'success' });
      }
    } catch (error) {
      // Getting the link, opening the chat, sharing and copying are all awaited inside the try, so
      // a failure of any of them is told here.
      toast.show(translateBookingError(error, t), { tone: 'danger', wrap: true });
    }
  });
  // This stands below the hooks, because React needs them called in the same order on every
  // render, loaded or not.
  if (!detail) return null;
  const whenOf = (at: string) => {
    const [day, time] = dayAndTime(at, locale);
    return `${dayLabel(day, locale)}, ${time}`;
  };
  const { booking, events } = detail;
  // Each kind of message has its own time on the booking, such as confirm_sent_at. A kind without
  // a time wasn't sent and adds no row. The as const keeps the names literal, so that the built
  // field names are checked by the type.
  const sent = (['confirm', 'reminder', 'reminder2', 'no_show'] as const).flatMap((message) => {
    const at = booking[`${message}_sent_at`];
    return at ? { at, text: t(`booking.detail.msg.${message}`), by: null } : [];
  });
  // The times are compared as text, which gives their order in time as long as all are written in
  // the same ISO form.
  const told = [
    ...sent,
    ...events.map((event) => ({ at: event.created_at, text: eventText(event, t, labelOf), by: event.by })),
  ].sort((a, b) => a.at.localeCompare(b.at));
  return (
    <View style={styles.part}>
      {props.mayShare && (
        <View style={styles.buttons}>
          <GhostButton testID="bk-link" icon={I.Link} style={styles.grow} onPress={() => void share(false)}>
            {t('booking.detail.link')}
          </GhostButton>
          <GhostButton accessibilityLabel={t('booking.detail.newLink')} onPress={() => void share(true)}>
            {t('booking.detail.newLinkShort')}
          </GhostButton>
        </View>
      )}
      {detail.dp_paid > 0 && booking.dp_method && booking.dp_paid_at && (
        <SubText testID="bk-dp-how" style={styles.line}>
          {[
            t('booking.detail.dpHow', { how: labelOf(booking.dp_method) }),
            whenOf(booking.dp_paid_at),
            booking.dp_order_number,
          ]
            .filter(Boolean)
            .join(' · ')}
        </SubText>
      )}
      {detail.dp_paid > 0 && booking.dp_order_number && (
        <View style={styles.buttons}>
          <GhostButton icon={I.Wallet} onPress={() => requestSalesOf(`#${booking.dp_order_number}`, false)}>
            {t('titipanBoard.payments')}
          </GhostButton>
        </View>
      )}
      {told.length > 0 && (
        <MutedText role="heading" aria-level={2} style={styles.title}>
          {t('booking.detail.history')}
        </MutedText>
      )}
      {told.map(({ at, text, by }) => (
        <SubText key={`${at} ${text}`} style={styles.line}>
          {[whenOf(at), text, by].filter(Boolean).join(' · ')}
        </SubText>
      ))}
    </View>
  );
}

/** What a newer server tells in words that this till doesn't have is left out. */
function eventText(
  { type, payload }: BookingDetail['events'][number],
  t: Translate,
  labelOf: PaymentMethods['labelOf'],
): string {
  // The text key is built from the type: booking.dp_settled with the outcome refund becomes
  // booking.detail.ev.dp_settled.refund. Other types ignore an outcome.
  const event = type.replace(/^booking\./, '');
  const { outcome } = payload;
  // What became of the money is what somebody asks for weeks later.
  const key = `booking.detail.ev.${event}${event === 'dp_settled' && outcome ? `.${outcome}` : ''}`;
  // An amount that is absent or not a number becomes an empty text, while 0 is still written as
  // money.
  const sum = (field: string) => (typeof payload[field] === 'number' ? fmtIDR(payload[field]) : '');
  const text = t(key, {
    amount: sum('amount'),
    refund: sum('refund'),
    forfeit: sum('forfeit'),
    credit: sum('credit'),
  });
  const how = typeof payload.method === 'string' && labelOf(payload.method);
  // A text equal to its key means that there are no words for it. The empty result also drops the
  // payment method, and the row then shows just its time and who did it.
  return text === key ? '' : [text, how].filter(Boolean).join(', ');
}

const styles = StyleSheet.create({
  part: { gap: 4, paddingTop: 16 },
  buttons: { flexDirection: 'row', gap: 8, paddingBottom: 8 },
  grow: { flex: 1 },
  title: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  line: { fontSize: 13, lineHeight: 19 },
});
