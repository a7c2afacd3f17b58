/*
 * Gives a discount on the time of a session or takes one back. The choice is kept in the page's
 * draft, while the discounts already held are folded from the session's events. A preview prices
 * the session with the chosen discount added. Giving and taking back then go one of two ways: held
 * at once through actions, or sent to the server through run, which this page waits for and whose
 * error it shows.
 */
import type { AskableKey } from '@meradin/domain/access/askable';
import { hasUsageLimit } from '@meradin/domain/promo/bill/storedPromotion';
import { foldRentalDiscounts, type HeldRentalDiscount } from '@meradin/domain/promo/rental/heldDiscounts';
import type { TimeOfferRule } from '@meradin/domain/promo/rental/timeOffers';
import { sameJson } from '@meradin/domain/rental/changes/sameJson';
import type { DiscountPreset } from '@meradin/wire/promo/discountPresets';
import type { NewRentalEvent } from '@meradin/wire/rental/rentalSessions';
import { StyleSheet, View } from 'react-native';
import { useDiscountPresets } from '../../../api/promo/discountPresets';
import { usePromotions } from '../../../api/promo/promotions';
import { postRentalEvent } from '../../../api/rental/rentalSessions';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { fmtWall } from '../../../kit/format/clock';
import { fmtChange, fmtIDR, fmtNum } from '../../../kit/format/money';
import { percentOfBp } from '../../../kit/format/percent';
import { timeSpan } from '../../../kit/format/timeSpan';
import { I } from '../../../kit/icons/I';
import { Note } from '../../../kit/settings/Note';
import { MutedText } from '../../../kit/text/Text';
import { useGuarded } from '../../../session/approval/useGuarded';
import { sessionNow } from '../../board/sessionAlarm';
import { isLive } from '../../session/reading';
import { rentalNow } from '../../session/rentalStore';
import { timeTotal, timeTotalWith } from '../../session/timeLines';
import { AmountEntry } from '../AmountEntry';
import { ChoiceRow } from '../ChoiceRow';
import { PageFrame, PartLabel } from '../PageFrame';
import { closeUnitPage, usePageDraft } from '../unitPage';
import { useCorrection } from '../useCorrection';
import { effectOf, isOverLimit, ruleOf, type TimeDiscount } from './timeDiscount';
import type { UnitPageProps } from './unitContext';
import { useTimeOffers } from './useTimeOffers';

/**
 * These carry no reason, preset or promotion, so they are named by their value, such as 10%.
 */
const SHARES = [5, 10, 15, 20, 50].map((value): TimeDiscount => ({ kind: 'percent', value }));

/** Takes something off the time, now or once it is billed. */
export function DiscountPage({ outletId, tableId, code, session, actions }: UnitPageProps) {
  const t = useT();
  const locale = useLocale();
  const [{ chosen }, change] = usePageDraft<{ chosen: TimeDiscount | null }>({ chosen: null });
  const { error, isBusy, run } = useCorrection(outletId);
  // Without this right the shares, the presets and the free amount are hidden. Promotions stay on
  // offer.
  const manual = useGuarded('sales.discount.manual');
  const offers = useTimeOffers(session);
  const promotions = usePromotions();
  const presets = (useDiscountPresets() ?? []).map(ofPreset);
  const { record } = session;
  const live = isLive(session);
  // Every total and effect on this page is reckoned at this one moment: the stop if there is one,
  // otherwise now. That keeps the preview in step with the amounts on the rows.
  const at = session.stopped_at ?? sessionNow(session, rentalNow(outletId));
  const given = foldRentalDiscounts(record.events);
  // What stands above already would take off less a second time.
  const shares = SHARES.filter(
    (share) => !given.some(({ rule }) => sameJson({ ...rule, ofPrice: true }, ruleOf(share))),
  );
  // The preview and the event that is sent or held use this same object, so what is shown is
  // priced from the same fields that are then given.
  const said = { ...chosen, of_price: true };
  const after = chosen && timeTotalWith(session, at, 'discount_held', said);
  // A total of 0 is a real result, so only null means that there is nothing to compare.
  const sums = after === null ? null : { from: timeTotal(session, at), to: after };
  const isOver = chosen !== null && isOverLimit(chosen, session, at);

  /** What the business offers is for whoever serves the unit to give and to take back. */
  const rightFor = (promoId?: string) => (promoId ? null : 'sales.discount.manual');
  /** The server says whether it holds. */
  const send = (right: AskableKey | null, type: NewRentalEvent['type'], fields: object, done: string) =>
    void run(
      right,
      `${code} · ${done}`,
      (client_event_id, request) => {
        // Read when the request is built, not when the page was drawn, which may be minutes
        // earlier.
        const now = rentalNow(outletId);
        const event = { client_event_id, type, device_time: now, device_sent_at: now, ...fields };
        return postRentalEvent(session.id, event, request);
      },
      done,
    );
  /** It holds here at once, and the server hears of it. */
  const hold = (promoId: string | undefined, about: string, work: () => void) => {
    // The page closes before the work begins. Its busy state and error line belong to run, so they
    // play no part on this way.
    const go = () => {
      closeUnitPage();
      work();
    };
    // A promotion goes ahead without asking. Anything else passes the guard for manual discounts
    // first, with the text in about as its subtitle.
    if (promoId) go();
    else void manual.run(go, { subtitle: about });
  };
  // The sums, the fields in said and isOver are all worked out from chosen, so the discount passed
  // in must be the chosen one, as it is from the button. A plain 10% below the limit is held at
  // once while the session is live, but goes to the server once it is not.
  const give = (discount: TimeDiscount) => {
    const { promo_id } = discount;
    const done = t('rental.do.discount.toastTpl', { what: nameOf(discount), code });
    // The limit comes first: a discount above it needs the stronger right, whatever rightFor would
    // say.
    const right = isOver ? 'sales.discount.over_threshold' : rightFor(promo_id);
    // Others may have been given it meanwhile: only the server has counted.
    const isCounted = promotions.some((offer) => offer.id === promo_id && hasUsageLimit(offer));
    // On a bill that is read out to guests already, it has to stand at once.
    if (isOver || isCounted || !live) return send(right, 'discount_hold', said, done);
    const about = sums ? `${done} · ${fmtChange(sums.from, sums.to)}` : done;
    hold(promo_id, about, () => actions.discount(session, said, done));
  };
  // The ref picks out the one discount to end, so two with the same rule stay apart. The limit
  // plays no part here, and a live session lets go of the discount at once.
  const takeBack = ({ ref, promoId }: HeldRentalDiscount) => {
    const done = t('rental.do.discount.gone');
    if (!live) return send(rightFor(promoId), 'discount_clear', { ref }, done);
    hold(promoId, `${code} · ${done}`, () => actions.dropDiscount(session, ref, done));
  };

  // Compared by idOf and not by object, because the presets are built anew at each render and a
  // kept choice would no longer match.
  const choice = (discount: TimeDiscount) => ({
    selected: chosen !== null && idOf(discount) === idOf(chosen),
    onPress: () => change({ chosen: discount }),
  });
  /** Why it takes nothing off yet: guests who have left play no more, for the others it says from when it counts. */
  const wait = (missing: number) => {
    if (missing === 0) return undefined;
    if (!live) return t('rental.do.discount.missingTpl', { time: timeSpan(missing, t) });
    // The missing time is in minutes and at is in seconds. With 25 missing at 20:00, 1_500 seconds
    // are added and the row says 20:25.
    const time = fmtWall((at + missing * 60) * 1000, record.snapshot.utcOffsetMin, locale);
    return t('rental.do.discount.fromTpl', { time });
  };
  // Time that was paid ahead and still costs nothing more leaves no sum to take a discount from,
  // so a note replaces all the choices.
  const isPaidAhead = live && Boolean(record.kuota?.length) && timeTotal(session, at) === 0;
  // Gives the key of the note to show, or false when discounts are possible. Time paid ahead is
  // named before the package if both hold.
  const whyNone = isPaidAhead
    ? 'rental.do.discount.paidAhead'
    : record.mode === 'package' && 'rental.do.discount.package';

  return (
    <PageFrame
      code={code}
      tableId={tableId}
      from="more"
      title={t('rental.do.discountTime')}
      error={error}
      footer={
        <>
          {sums && sums.from !== sums.to && (
            <Note tone="gold">
              {t('rental.do.correct.changesTpl', { to: fmtNum(sums.to), from: fmtNum(sums.from) })}
            </Note>
          )}
          <PrimaryCta
            testID="discount-go"
            label={
              chosen ? t('rental.do.discount.giveTpl', { what: nameOf(chosen) }) : t('rental.do.discountTime')
            }
            icon={isOver ? I.Lock : undefined}
            disabled={!chosen}
            busy={isBusy}
            onPress={() => chosen && give(chosen)}
          />
        </>
      }
    >
      {whyNone ? (
        <Note>{t(whyNone)}</Note>
      ) : (
        <>
          <MutedText style={styles.sub}>{t('rental.do.discount.hint')}</MutedText>
          {given.length > 0 && <PartLabel>{t('rental.do.discount.given')}</PartLabel>}
          {given.map((discount) => {
            const { ref, rule, reason, promoId } = discount;
            // Discounts from presets carry the preset's name as their reason. Where the reason is
            // empty, the text is made from the rule.
            const what = reason || ruleName(rule);
            return (
              <ChoiceRow
                key={ref}
                icon={I.X}
                title={what}
                sub={wait(effectOf(rule, promoId, session, at).missing)}
                disabled={isBusy || (!promoId && !manual.isOffered)}
                accessibilityLabel={t('rental.do.discount.removeTpl', { what })}
                onPress={() => takeBack(discount)}
              />
            );
          })}
          {offers.length > 0 && <PartLabel>{t('promo.tab')}</PartLabel>}
          {offers.map((offer) => {
            // An offer that still lacks time can be chosen while the session is live, because the
            // guests may yet play long enough. Once they have stopped, the row is disabled.
            const { off, missing } = effectOf(ruleOf(offer), offer.promo_id, session, at);
            return (
              <ChoiceRow
                key={offer.promo_id}
                testID={`offer-${offer.reason}`}
                title={nameOf(offer)}
                sub={wait(missing)}
                value={off > 0 ? `−${fmtNum(off)}` : undefined}
                disabled={missing > 0 && !live}
                {...choice(offer)}
              />
            );
          })}
          {manual.isOffered && (
            <>
              {offers.length > 0 && <PartLabel>{t('promo.other')}</PartLabel>}
              <View style={styles.wrap}>
                {[...shares, ...presets].map((discount) => {
                  const { off } = effectOf(ruleOf(discount), undefined, session, at);
                  const name = nameOf(discount);
                  // Shown and read aloud only when off is above 0, so a chip without effect yet
                  // carries just its name.
                  const less = `−${fmtNum(off)}`;
                  return (
                    <SelectChip
                      key={idOf(discount)}
                      label={name}
                      accessibilityLabel={off > 0 ? `${name}, ${less}` : name}
                      trailing={off > 0 && <MutedText style={styles.off}>{less}</MutedText>}
                      {...choice(discount)}
                    />
                  );
                })}
              </View>
              <PartLabel>{t('rental.do.discount.amount')}</PartLabel>
              <AmountEntry
                label={t('rental.do.discount.amount')}
                amount={chosen?.kind === 'amount' && !chosen.preset_id ? chosen.value : 0}
                onChange={(value) => change({ chosen: value > 0 ? { kind: 'amount', value } : null })}
              />
            </>
          )}
        </>
      )}
    </PageFrame>
  );
}

/**
 * Fields that are not set join as empty text, so a plain 10% and a preset of 10% still differ by
 * the preset's id. It also serves as the React key of the chips.
 */
const idOf = ({ kind, value, preset_id, promo_id }: TimeDiscount): string =>
  [kind, value, preset_id, promo_id].join(' ');

/**
 * The value is turned into a number for reckoning, and a missing cap becomes undefined instead of
 * null. The preset's name travels as the reason, which is how the discount is still called by it
 * once it is given.
 */
const ofPreset = ({ id, name, kind, value, max_discount_minor }: DiscountPreset): TimeDiscount => ({
  kind,
  value: Number(value),
  max_off: max_discount_minor ?? undefined,
  preset_id: id,
  reason: name,
});

const nameOf = ({ kind, value, reason }: TimeDiscount): string =>
  reason || (kind === 'percent' ? `${value}%` : fmtIDR(value));

/**
 * Does for a held rule what nameOf does for a choice. The rule keeps its share and its amount in
 * separate fields, and one that is missing counts as 0.
 */
const ruleName = ({ kind, percentBp = 0, amount = 0 }: TimeOfferRule): string =>
  kind === 'percent_off' ? percentOfBp(percentBp) : fmtIDR(amount);

const styles = StyleSheet.create({
  sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  off: { fontSize: 13, lineHeight: 18, fontWeight: '500', fontVariant: ['tabular-nums'] },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
