/*
 * Lists what can be taken off the current order: promotions that apply, the quick discounts of the
 * business, time on rental units, a field for coupon codes, and promotions that still lack
 * something. The caller passes in what was found and the functions that give or take away, while
 * cart and totals are read here. A press goes straight to those functions. The exception is a
 * promotion for members: it first opens the member sheet, and an effect gives it once the lists
 * show that it applies.
 */
import { computePresetDiscount } from '@meradin/domain/promo/presetDiscount';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDiscountPresets } from '../../api/promo/discountPresets';
import { pickPromoName } from '../../cart/billPromotions';
import { cartIdentity } from '../../cart/cartIdentity';
import { discountBaseOf } from '../../cart/followDiscount';
import { getTotals } from '../../cart/useTotals';
import { hasAhead } from '../../cart/visitParts';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { Press } from '../../kit/Press';
import { AmountText } from '../../kit/pad/AmountText';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { presetValueLabel } from '../../promo/manage/presetValueLabel';
import { promoReasonText, promoSummary } from '../../promo/promoTexts';
import { useOrderSums } from '../order/useOrderSums';
import { MemberSheet } from '../place/MemberSheet';
import { CouponCodeField } from './CouponCodeField';
import { OfferRow } from './OfferRow';
import { TimeOfUnits } from './TimeOfUnits';
import type { useGiveDiscount } from './useGiveDiscount';
import type { useOffers } from './useOffers';

/** What this order can have, and what it lacks for more. */
export function OfferTray(props: {
  /**
   * Its offers can be given now; its notYet holds promotions with the reason why they can't be.
   */
  found: ReturnType<typeof useOffers>;
  giving: ReturnType<typeof useGiveDiscount>;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { cart, totals } = useOrderSums();
  // Undefined until presets are there, which then counts as having none.
  const presets = useDiscountPresets() ?? [];
  const { found, giving } = props;
  const forMember = useForMember(found, giving.givePromotion);
  const { discount, promotions, order } = cart;
  // When reduced, the head shows a second sum, computed from a copy of the cart without promotions
  // and without the order's discount. Discounts of single lines stay in that sum, because the copy
  // keeps the order lines as they are.
  const isReduced = promotions.length > 0 || discount !== null;
  const nameOf = (lineId: string) => order.find(({ id }) => id === lineId)?.name;
  // Presets are a kind of manual discount, so they go when that is not offered. One that would
  // take off 0 from this order is left out as well.
  const quick = (giving.isManualOffered ? presets : [])
    .map((preset) => ({ preset, amount: computePresetDiscount(preset, discountBaseOf(order)) }))
    .filter(({ amount }) => amount > 0);
  // The code field only appears if some promotion that is not archived requires a code.
  const hasCodes = found.promotions.some(
    ({ requires_coupon_code, archived_at }) => requires_coupon_code && !archived_at,
  );
  return (
    <KeyboardScrollView contentContainerStyle={styles.tray}>
      <View style={styles.head}>
        <View style={styles.sum}>
          <SubText numberOfLines={1} style={styles.small}>
            {isReduced ? t('promo.sheet.withTpl', { bill: cartIdentity(cart, t) }) : cartIdentity(cart, t)}
          </SubText>
          <AmountText size={36}>{fmtIDR(totals.totalRounded)}</AmountText>
        </View>
        {isReduced && (
          <SubText style={styles.small}>
            {t('promo.sheet.withoutTpl', {
              amount: fmtIDR(getTotals({ ...cart, promotions: [], discount: null }).totalRounded),
            })}
          </SubText>
        )}
      </View>
      {found.offers.map(({ promotion, amount, isGiven, freeLineIds }) => {
        // The Set names a product once even if several of its lines are free. With no free lines
        // the text is empty, and the summary of the promotion is shown instead.
        const names = [...new Set(freeLineIds.map(nameOf))].join(', ');
        return (
          <OfferRow
            key={promotion.id}
            name={pickPromoName(promotion, locale)}
            about={names ? t('promo.freeTpl', { names }) : promoSummary(promotion, t, locale)}
            amount={amount}
            isGiven={isGiven}
            onPress={() => void (isGiven ? giving.takePromotion(promotion) : giving.givePromotion(promotion))}
          />
        );
      })}
      <View style={styles.quick}>
        {quick.map(({ preset, amount }) => {
          const { id, name, kind, value, max_discount_minor } = preset;
          // Compared by preset id, not by amount: a typed discount that happens to be equally
          // large does not mark the preset as given.
          const isGiven = discount?.presetId === id;
          // Only a percentage takes its rule along, with its maximum, so that the discount can be
          // worked out again when the order changes. A preset of another kind is given as a plain
          // amount.
          const rule = kind === 'percent' ? { kind, value, max_discount_minor } : undefined;
          return (
            <OfferRow
              key={id}
              isHalf
              name={name}
              about={presetValueLabel(preset)}
              amount={amount}
              isGiven={isGiven}
              onPress={() => void giving.give(isGiven ? null : { amount, reason: name, presetId: id, rule })}
            />
          );
        })}
      </View>
      <TimeOfUnits />
      {hasCodes && <CouponCodeField found={found} onFound={giving.givePromotion} />}
      {hasAhead(cart) && found.offers.length + found.notYet.length > 0 && (
        <SubText style={[styles.small, styles.note]}>{t('promo.notAhead')}</SubText>
      )}
      {found.notYet.length > 0 && (
        <View role="list" aria-label={t('promo.notYet')} style={styles.notYet}>
          {found.notYet.map(({ promotion, reason }) => {
            const name = pickPromoName(promotion, locale);
            // Worked out once, for both the text on the row and the label of the pressable
            // variant.
            const why = promoReasonText({ promotion, reason }, found.lines, t, locale);
            const row = (
              <>
                <SubText numberOfLines={2} style={styles.lackName}>
                  {name}
                </SubText>
                <SubText numberOfLines={2} style={[styles.small, styles.why]}>
                  {why}
                </SubText>
              </>
            );
            // A missing member is the one reason that can be solved from this list, so only those
            // rows can be pressed. The others just say what is lacking.
            return reason === 'member_only' ? (
              <Press
                key={promotion.id}
                label={`${name}, ${why}`}
                onPress={() => forMember.ask(promotion)}
                style={[styles.lack, styles.ask]}
              >
                {row}
                <I.Chevron size={18} color={theme.textMuted} />
              </Press>
            ) : (
              <View key={promotion.id} style={styles.lack}>
                {row}
              </View>
            );
          })}
        </View>
      )}
      {forMember.isAsking && <MemberSheet onClose={forMember.answered} />}
    </KeyboardScrollView>
  );
}

/** An offer for members asks who the guest is, and is given once that is known. */
function useForMember(
  { offers, notYet }: ReturnType<typeof useOffers>,
  give: (promotion: Promotion) => Promise<void>,
) {
  // Set from the press until the effect below has decided; null means that nothing waits to be
  // given.
  const [wanted, setWanted] = useState<Promotion | null>(null);
  const [isAsking, setAsking] = useState(false);
  // Calls the latest give without making it a dependency, so a new function on a render does not
  // run the effect again.
  const giveWanted = useEffectEvent((promotion: Promotion) => void give(promotion));
  useEffect(() => {
    // While the sheet is open nothing is decided, even if the lists change underneath it.
    if (!wanted || isAsking) return;
    const offer = offers.find(({ promotion }) => promotion.id === wanted.id);
    const lacksMember = notYet.some(
      ({ promotion, reason }) => promotion.id === wanted.id && reason === 'member_only',
    );
    // Nobody was chosen, or it needs more than a member: the list says what.
    if (lacksMember || !offer) return setWanted(null);
    // Cleared before giving, so that the change of the lists which follows does not give the same
    // offer a second time.
    setWanted(null);
    // Passes the promotion as it stands in the current offers, not the one remembered from the
    // press.
    giveWanted(offer.promotion);
  }, [wanted, isAsking, offers, notYet]);
  return {
    isAsking,
    ask: (promotion: Promotion) => {
      // Both states change in the same press, so the effect does not see a wanted promotion
      // without the sheet being open.
      setWanted(promotion);
      setAsking(true);
    },
    // Closing does not tell whether a member was chosen; the effect reads that from the lists.
    answered: () => setAsking(false),
  };
}

const styles = StyleSheet.create({
  tray: { gap: 8, padding: 12, paddingBottom: 24 },
  head: { flexDirection: 'row', alignItems: 'flex-end', gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
  sum: { flex: 1, minWidth: 0, gap: 2 },
  small: { fontSize: 14, lineHeight: 20, fontWeight: '500', fontVariant: ['tabular-nums'] },
  quick: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  note: { paddingTop: 8, paddingHorizontal: 16 },
  notYet: { gap: 4, paddingTop: 8, paddingHorizontal: 16 },
  lack: {
    minHeight: 28,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  ask: { minHeight: 44 },
  why: { flexShrink: 1, textAlign: 'right' },
  lackName: { flexGrow: 1, flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
