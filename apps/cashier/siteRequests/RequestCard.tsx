/*
 * Draws one request from a guest, with what they want, how long they still wait and the ways to
 * answer. With `onPick` the whole card is a single choice and has no answers. Otherwise `Answers`
 * goes by the state of the request: a lapsed one can be hidden or apologised for, food is accepted
 * on the spot, and anything else is handed to `reserveFor`. Declining swaps the buttons for the
 * form.
 */
import type { SiteLine, SiteRequest } from '@meradin/wire/guests/siteRequests';
import { useState } from 'react';
import { Linking, StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { formatRelative } from '../kit/format/formatRelative';
import { fmtIDR } from '../kit/format/money';
import { timeSpan } from '../kit/format/timeSpan';
import { I } from '../kit/icons/I';
import { useAttempt } from '../kit/load/useAttempt';
import { Press } from '../kit/Press';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { useCan } from '../session/permissions/useCan';
import { DeclineForm } from './DeclineForm';
import { ExpiryChip } from './ExpiryChip';
import { clockOf, isFood, prettyPhone, siteFoodCheckWhatsApp, siteRequestWhatsApp, whenOf } from './replies';
import { hasLapsed, siteFoodHistory, siteRefusalText } from './requestOrder';
import { reserveFor } from './reserveFor';
import { acceptFoodSiteRequest, dropSiteRequest, refreshSiteRequests } from './siteRequestStore';
import { useOrderedName } from './useOrderedName';

interface RequestCardProps {
  request: SiteRequest;
  /**
   * Passed in so that the age, the expiry chip and the lapse on a card are all reckoned from the
   * same moment.
   */
  now: number;
  /** Nothing else lay here a moment ago. */
  isSeen: () => boolean;
  /**
   * Read only when `onPick` is given.
   */
  isPicked?: boolean;
  /** While several are chosen to be declined. */
  onPick?: () => void;
}

/** What a guest wants, and the answers to it. */
export function RequestCard({ request, now, isSeen, isPicked, onPick }: RequestCardProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { contact_name: name, lines = [], quote_total_minor: total } = request;
  const locale = useLocale();
  // Parts that are false drop out when joined. A total of 0 is still shown, as only a missing one
  // is left out. For anything but food the history is hidden just when `prior_orders` is exactly
  // 0, so an unknown count still shows it.
  const about = [
    total !== undefined && fmtIDR(total),
    (isFood(request) || request.prior_orders !== 0) && siteFoodHistory(request, t),
    prettyPhone(request.contact_phone),
    // Food says how long there is left.
    !isFood(request) &&
      t('siteRequests.fromSite', { ago: formatRelative(request.created_at, t, locale, now) }),
  ];
  const head = (
    <View style={styles.texts}>
      <View style={styles.head}>
        {onPick && <Mark isOn={isPicked === true} />}
        <Text numberOfLines={2} style={styles.name}>
          {name} · {isFood(request) ? clockOf(request, request.wanted_at, locale) : whenOf(request, locale)}
        </Text>
        <ExpiryChip request={request} now={now} />
      </View>
      {isKept(request) && <Text style={styles.dish}>{wishText(request, t)}</Text>}
      {request.note && <MutedText style={styles.dish}>“{request.note}”</MutedText>}
      {lines.map((line) => (
        <Dish key={`${line.variant_id} ${line.modifier_names} ${line.note}`} line={line} />
      ))}
      <MutedText style={styles.about}>{about.filter(Boolean).join(' · ')}</MutedText>
    </View>
  );
  // Going over to picking unmounts `Answers`, and with it a decline form that was open and the
  // reason typed there.
  return (
    <View testID={`site-request-${request.id}`} style={[styles.card, { borderColor: theme.rowRule }]}>
      {onPick ? (
        <Press label={name} selected={isPicked === true} onPress={onPick}>
          {head}
        </Press>
      ) : (
        <>
          {head}
          <Answers request={request} isLate={hasLapsed(request, now)} isSeen={isSeen} />
        </>
      )}
    </View>
  );
}

/** Not only a person's time. */
const isKept = ({ kind }: SiteRequest) => kind === 'rental_booking' || kind === 'table_reservation';

/** "Meja untuk 6 orang", or "Meja VIP · 2 jam · 4 orang" */
function wishText({ kind, wish, duration_minutes: minutes, party_size: n = 1 }: SiteRequest, t: Translate) {
  // Every kind but a rental ends here, so callers ask `isKept` first. A missing party size counts
  // as 1.
  if (kind !== 'rental_booking') return t('siteRequests.tableTpl', { n });
  // A missing wish or length falls out without leaving a stray dot: with neither, a party of 4
  // gives only the text for 4 people.
  return [wish, minutes && timeSpan(minutes, t), t('siteRequests.people', { n })].filter(Boolean).join(' · ');
}

function Dish({ line }: { line: SiteLine }) {
  const nameOf = useOrderedName();
  // Modifiers come first and the line's note last, so "no ice" and "to share" give "no ice · to
  // share". With neither, the text is empty and nothing follows the name.
  const more = [...(line.modifier_names ?? []), line.note].filter(Boolean).join(' · ');
  return (
    <Text style={styles.dish}>
      {line.quantity}× {nameOf(line)}
      {more !== '' && <MutedText style={styles.dish}>{` · ${more}`}</MutedText>}
    </Text>
  );
}

function Mark({ isOn }: { isOn: boolean }) {
  const theme = useThemeOnly();
  return (
    <View
      style={[
        styles.mark,
        { borderColor: isOn ? theme.chosen : theme.chipBorder },
        isOn && { backgroundColor: theme.chosen },
      ]}
    >
      {isOn && <I.Check size={14} color={theme.onChosen} strokeWidth={3} />}
    </View>
  );
}

/**
 * Does nothing without a link, and a device that can't open one fails silently.
 */
const openChat = (link: string | null) => link && void Linking.openURL(link).catch(() => undefined);

function Answers(props: { request: SiteRequest; isLate: boolean; isSeen: () => boolean }) {
  const { request, isLate, isSeen } = props;
  const t = useT();
  const toast = useToast();
  // An appointment needs the right to manage bookings, everything else the right to create orders.
  // Without it, declining and the main button are disabled, but the chat stays open to all.
  const mayAnswer = useCan(request.kind === 'service_booking' ? 'booking.manage' : 'sales.order.create');
  const { busy, attempt } = useAttempt({
    textOf: siteRefusalText,
    inToast: { tone: 'warn', wrap: true, ms: 7000 },
  });
  const [isDeclining, setDeclining] = useState(false);

  // Comes before the decline form, so a request that lapses while somebody types a reason changes
  // to these two buttons. Neither asks for `mayAnswer`.
  if (isLate) {
    return (
      <View style={styles.buttons}>
        <GhostButton style={styles.button} onPress={() => dropSiteRequest(request.id)}>
          {t('siteRequests.hide')}
        </GhostButton>
        <GhostButton
          icon={I.Chat}
          style={styles.main}
          onPress={() => openChat(siteRequestWhatsApp(request, { outcome: 'declined' }))}
        >
          {t('siteRequests.sorry')}
        </GhostButton>
      </View>
    );
  }
  // The form calls `onCancel` after a successful decline as well, so the buttons come back if the
  // card is still there.
  if (isDeclining) return <DeclineForm requests={[request]} onCancel={() => setDeclining(false)} />;

  const accept = async () => {
    // The toast belongs inside the attempt: it needs the order number, and a failed accept must
    // not show it. A falsy result is taken as a failure.
    const isAccepted = await attempt(async () => {
      const { order_number: no } = await acceptFoodSiteRequest(request);
      toast.show(t('siteRequests.acceptedTpl', { no }), { tone: 'success', ms: 4000 });
    });
    // It may have arrived all the same.
    if (!isAccepted) void refreshSiteRequests(request.outlet_id);
  };
  // Guests get their table in the form of reservations, and with it their answer.
  const main = t(isFood(request) ? 'siteRequests.accept' : 'siteRequests.look');
  // `isSeen` is asked at the tap, not while drawing, and guards both declining and the main
  // button: a finger aimed at what lay here before must not answer this guest. Asking the guest by
  // chat changes nothing here and goes without it.
  return (
    <View style={styles.buttons}>
      <GhostButton
        style={styles.button}
        disabled={!mayAnswer || busy}
        onPress={() => isSeen() && setDeclining(true)}
        accessibilityLabel={`${t('siteRequests.decline')}, ${request.contact_name}`}
      >
        {t('siteRequests.decline')}
      </GhostButton>
      {isFood(request) && (
        <GhostButton style={styles.button} onPress={() => openChat(siteFoodCheckWhatsApp(request))}>
          {t('siteRequests.check')}
        </GhostButton>
      )}
      <PrimaryCta
        label={main}
        accessibilityLabel={`${main}, ${request.contact_name}`}
        disabled={!mayAnswer}
        busy={busy}
        onPress={() => isSeen() && (isFood(request) ? void accept() : reserveFor(request))}
        style={styles.main}
      />
    </View>
  );
}

/**
 * `main` takes twice the share of spare width that each `button` gets.
 */
const styles = StyleSheet.create({
  card: { gap: 14, paddingTop: 16, paddingBottom: 20, borderBottomWidth: 1 },
  texts: { gap: 2 },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 12, marginBottom: 4 },
  mark: {
    width: 22,
    height: 22,
    borderRadius: 7,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  name: { flex: 1, fontSize: 18, lineHeight: 22, fontWeight: '700' },
  dish: { fontSize: 15, lineHeight: 21, fontWeight: '500' },
  about: { marginTop: 4, fontSize: 13, lineHeight: 18, fontWeight: '500', fontVariant: ['tabular-nums'] },
  buttons: { flexDirection: 'row', gap: 8 },
  button: { flexGrow: 1, minHeight: 52 },
  main: { flexGrow: 2, flexBasis: 120, minHeight: 52 },
});
