import { hasUsageLimit } from '@meradin/domain/promo/bill/storedPromotion';
import { readDiscountLimit } from '@meradin/domain/promo/discountLimit';
import {
  discountRule,
  foldRentalDiscounts,
  type HeldRentalDiscount,
} from '@meradin/domain/promo/rental/heldDiscounts';
import { judgeTimeDiscount } from '@meradin/domain/promo/rental/timeDiscountLimit';
import { timeOfferEffect } from '@meradin/domain/promo/rental/timeOfferEffect';
import type { TimeOfferRule } from '@meradin/domain/promo/rental/timeOffers';
import { sameJson } from '@meradin/domain/rental/changes/sameJson';
import { StyleSheet, View } from 'react-native';
import { getTillTenant } from '../../../api/outlet/useTillTenant';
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
import { priceAtStop, timeTotal, timeTotalWith } from '../../session/timeLines';
import { AmountEntry } from '../AmountEntry';
import { ChoiceRow } from '../ChoiceRow';
import { PageFrame, PartLabel } from '../PageFrame';
import { closeUnitPage, usePageDraft } from '../unitPage';
import { useCorrection } from '../useCorrection';
import type { UnitPageProps } from './unitContext';
import { useTimeOffers } from './useTimeOffers';

const SHARES = [5, 10, 15, 20, 50];

interface Discount {
  kind: 'percent' | 'amount';
  value: number;
  max_off?: number;
  preset_id?: string;
  /** An offer of the business; the server goes by its own record of it. */
  promo_id?: string;
  promo_rule?: TimeOfferRule;
  for_members?: boolean;
  reason?: string;
}

/** Takes something off the time, now or once it is billed. */
export function DiscountPage({ outletId, tableId, code, session, actions }: UnitPageProps) {
  const t = useT();
  const locale = useLocale();
  const [{ chosen }, change] = usePageDraft<{ chosen: Discount | null }>({ chosen: null });
  const { error, isBusy, run } = useCorrection(outletId);
  const manual = useGuarded('sales.discount.manual');
  const presets = useDiscountPresets() ?? [];
  const offers = useTimeOffers(session);
  const promotions = usePromotions();
  const given = foldRentalDiscounts(session.record.events);
  /** It stands above already, and would take off less a second time. */
  const isGiven = ({ kind, value, max_off }: Discount) =>
    given.some(({ rule }) => sameJson({ ...rule, ofPrice: null }, discountRule(kind, value, max_off)));
  const live = isLive(session);
  const at = session.stopped_at ?? sessionNow(session, rentalNow(outletId));

  const said = { ...chosen, of_price: true };
  const after = chosen && timeTotalWith(session, at, 'discount_held', said);
  const before = after === null ? null : timeTotal(session, at);
  const isPaidAhead = live && Boolean(session.record.kuota?.length) && timeTotal(session, at) === 0;

  const isOver = (discount: Discount) => {
    const tenant = getTillTenant();
    if (discount.promo_id && tenant?.manual_discount_includes_presets === false) return false;
    const { lines, deviceResult } = priceAtStop(session, at);
    // Of two offers the later one counts.
    const beside = discount.promo_id ? given.filter(({ promoId }) => !promoId) : given;
    const time = { lines, segments: deviceResult.segments };
    return judgeTimeDiscount(time, beside, ruleOf(discount), readDiscountLimit(tenant)).isOver;
  };
  // What the business offers is for whoever serves the unit to give and to take back.
  const tell = (
    type: 'discount_hold' | 'discount_clear',
    fields: object,
    what: string,
    { isOver: approved = false, isOffer = false },
  ) =>
    run(
      approved ? 'sales.discount.over_threshold' : isOffer ? null : 'sales.discount.manual',
      `${code} · ${what}`,
      (client_event_id, request) =>
        postRentalEvent(
          session.id,
          {
            client_event_id,
            type,
            device_time: rentalNow(outletId),
            device_sent_at: rentalNow(outletId),
            ...fields,
          },
          request,
        ),
      what,
    );
  const give = () => {
    if (!chosen) return;
    const isOffer = chosen.promo_id !== undefined;
    const done = t('rental.do.discount.toastTpl', { what: nameOf(chosen), code });
    const sums = before !== null && after !== null && fmtChange(before, after);
    const over = isOver(chosen);
    // Others may have been given it meanwhile: only the server has counted.
    const isCounted = promotions.some((offer) => offer.id === chosen.promo_id && hasUsageLimit(offer));
    // On a bill that is read out to guests already, it has to stand at once.
    if (over || isCounted || !live) return void tell('discount_hold', said, done, { isOver: over, isOffer });
    const hold = () => {
      closeUnitPage();
      actions.discount(session, said, done);
    };
    if (isOffer) hold();
    else void manual.run(hold, { subtitle: [done, sums].filter(Boolean).join(' · ') });
  };
  const remove = ({ ref, promoId }: HeldRentalDiscount) => {
    const isOffer = promoId !== undefined;
    const done = t('rental.do.discount.gone');
    if (!live) return void tell('discount_clear', { ref }, done, { isOffer });
    const drop = () => {
      closeUnitPage();
      actions.dropDiscount(session, ref, done);
    };
    if (isOffer) drop();
    else void manual.run(drop, { subtitle: `${code} · ${done}` });
  };
  const isChosen = (other: Discount) =>
    chosen?.kind === other.kind &&
    chosen.value === other.value &&
    chosen.preset_id === other.preset_id &&
    chosen.promo_id === other.promo_id;
  const effect = (rule: TimeOfferRule, isOffer: boolean) => {
    const beside = isOffer ? given.filter(({ promoId }) => !promoId) : given;
    return timeOfferEffect(priceAtStop(session, at), beside, rule);
  };
  const clock = (second: number) => fmtWall(second * 1000, session.record.snapshot.utcOffsetMin, locale);
  /** Why it takes nothing off yet: guests who have left play no more, for the others it says from when it counts. */
  const wait = (missing: number) => {
    if (missing === 0) return undefined;
    if (!live) return t('rental.do.discount.missingTpl', { time: timeSpan(missing, t) });
    return t('rental.do.discount.fromTpl', { time: clock(at + missing * 60) });
  };
  const offRow = (discount: Discount) => {
    const { off, missing } = effect(ruleOf(discount), true);
    return (
      <ChoiceRow
        key={discount.promo_id}
        testID={`offer-${discount.reason}`}
        title={nameOf(discount)}
        sub={wait(missing)}
        value={off > 0 ? `−${fmtNum(off)}` : undefined}
        selected={isChosen(discount)}
        disabled={missing > 0 && !live}
        onPress={() => change({ chosen: discount })}
      />
    );
  };
  const chip = (discount: Discount, label = nameOf(discount)) => {
    const { off } = effect(ruleOf(discount), false);
    return (
      <SelectChip
        key={`${discount.preset_id} ${label}`}
        label={label}
        accessibilityLabel={off > 0 ? `${label}, −${fmtNum(off)}` : label}
        trailing={off > 0 && <MutedText style={styles.off}>{`−${fmtNum(off)}`}</MutedText>}
        selected={isChosen(discount)}
        onPress={() => change({ chosen: discount })}
      />
    );
  };

  return (
    <PageFrame
      code={code}
      tableId={tableId}
      from="more"
      title={t('rental.do.discountTime')}
      error={error}
      footer={
        <>
          {after !== null && before !== null && after !== before && (
            <Note tone="gold">
              {t('rental.do.correct.changesTpl', { to: fmtNum(after), from: fmtNum(before) })}
            </Note>
          )}
          <PrimaryCta
            testID="discount-go"
            label={
              chosen ? t('rental.do.discount.giveTpl', { what: nameOf(chosen) }) : t('rental.do.discountTime')
            }
            icon={chosen && isOver(chosen) ? I.Lock : undefined}
            disabled={!chosen}
            busy={isBusy}
            onPress={give}
          />
        </>
      }
    >
      {session.record.mode === 'package' || isPaidAhead ? (
        <Note>{t(isPaidAhead ? 'rental.do.discount.paidAhead' : 'rental.do.discount.package')}</Note>
      ) : (
        <>
          <MutedText style={styles.sub}>{t('rental.do.discount.hint')}</MutedText>
          {given.length > 0 && <PartLabel>{t('rental.do.discount.given')}</PartLabel>}
          {given.map((discount) => {
            const what = discount.reason || ruleName(discount);
            return (
              <ChoiceRow
                key={discount.ref}
                icon={I.X}
                title={what}
                sub={wait(effect(discount.rule, true).missing)}
                disabled={isBusy || (!discount.promoId && !manual.isOffered)}
                accessibilityLabel={t('rental.do.discount.removeTpl', { what })}
                onPress={() => remove(discount)}
              />
            );
          })}
          {offers.length > 0 && (
            <>
              <PartLabel>{t('promo.tab')}</PartLabel>
              {offers.map(offRow)}
              {manual.isOffered && <PartLabel>{t('promo.other')}</PartLabel>}
            </>
          )}
          {manual.isOffered && (
            <>
              <View style={styles.wrap}>
                {SHARES.map((value): Discount => ({ kind: 'percent', value }))
                  .filter((share) => !isGiven(share))
                  .map((share) => chip(share))}
                {presets.map(({ id, name, kind, value, max_discount_minor }) =>
                  chip(
                    {
                      kind: kind === 'percent' ? 'percent' : 'amount',
                      value: kind === 'percent' ? Number(value) : Math.round(Number(value)),
                      max_off: max_discount_minor ?? undefined,
                      preset_id: id,
                      reason: name,
                    },
                    name,
                  ),
                )}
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

/** An amount is taken off the price as guests read it. */
const ruleOf = ({ kind, value, max_off, promo_rule }: Discount): TimeOfferRule => ({
  ...(promo_rule ?? discountRule(kind, value, max_off)),
  ofPrice: true,
});

const nameOf = ({ kind, value, reason }: Discount): string =>
  reason || (kind === 'percent' ? `${value}%` : fmtIDR(value));

const ruleName = ({ rule }: HeldRentalDiscount): string =>
  rule.kind === 'percent_off' ? percentOfBp(rule.percentBp ?? 0) : fmtIDR(rule.amount ?? 0);

const styles = StyleSheet.create({
  sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  off: { fontSize: 13, lineHeight: 18, fontWeight: '500', fontVariant: ['tabular-nums'] },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
