/*
 * Lets a cashier type a discount for the whole order, in rupiah or percent, and passes it to the
 * give function of the caller. The cart's order and present discount seed the tab and the pad;
 * from then on typedDiscount turns the pad's text into the amount that is both shown and saved.
 * The main button and the pad's enter key share one save, while the remove button gives null
 * instead.
 */
import { type DiscountMode, manualDiscountReason } from '@meradin/domain/promo/discountReason';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { discountBaseOf } from '../../cart/followDiscount';
import { useEditorText } from '../../catalog/editor/useEditorText';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TextField } from '../../kit/form/TextField';
import { fmtIDR } from '../../kit/format/money';
import { PadFigure } from '../../kit/pad/PadFigure';
import { PadGrid } from '../../kit/pad/PadGrid';
import { PadScrollView } from '../../kit/pad/PadScrollView';
import type { PadKey } from '../../kit/pad/padKeys';
import { padReadout } from '../../kit/pad/padReadout';
import { useIsPadTight } from '../../kit/pad/padRoom';
import { usePadEntry } from '../../kit/pad/usePadEntry';
import { useIsSideways } from '../../kit/phone/useIsSideways';
import { SubText } from '../../kit/text/Text';
import { DiscountModeTabs } from './DiscountModeTabs';
import { percentTyped, typedDiscount } from './typedDiscount';
import type { useGiveDiscount } from './useGiveDiscount';

/** Takes off what a cashier types, and says at once what that comes to. */
export function DiscountKeys(props: { giving: ReturnType<typeof useGiveDiscount>; close?: ReactNode }) {
  const t = useEditorText();
  const isSideways = useIsSideways();
  const { order, discount } = useCart((cart) => cart);
  const { giving } = props;
  // Serves as the base for percentages and as the pad's limit in rupiah, so both tabs measure
  // against the same sum.
  const of = discountBaseOf(order);
  // The amount of a preset counts as 0 here, so it is not offered as if someone had typed it. With
  // no typed percentage, a typed discount of 5000 opens the pad with "5000", and a preset worth
  // 5000 opens it empty.
  const typed = discount && !discount.presetId ? discount.amount : 0;
  const typedPercent = percentTyped(discount?.rule, typed, of);
  // Read at the first render alone: a discount that changes while the keys are open does not move
  // the cashier to the other tab.
  const [mode, setMode] = useState<DiscountMode>(typedPercent ? 'percent' : 'nominal');
  const [why, setWhy] = useState('');
  const inPercent = mode === 'percent';
  const padMode = inPercent ? 'percent' : 'money';
  // Each tab brings its own start text, limit and decimals: percent stops at 100 with two
  // decimals, rupiah at the order's base. The mode is also the field key, which tells the two
  // entries apart.
  const { text, fresh, most, onKey, restore } = usePadEntry({
    mode: padMode,
    initial: inPercent ? typedPercent : typed > 0 ? `${typed}` : '',
    replaceOnType: true,
    fieldKey: mode,
    max: inPercent ? 100 : of,
    decimals: inPercent ? 2 : undefined,
  });
  const { amount, share, percent } = typedDiscount(mode, text, of);
  // A non-null most means the pad refused a figure above its limit. That blocks saving even when
  // the amount by itself is positive.
  const isOff = amount <= 0 || most !== null;
  const save = () => {
    // The pad's enter key calls save without looking at the button's disabled state, so the check
    // is needed here as well.
    if (isOff) return;
    // Typed words win. Nothing but spaces trims to an empty string, and the reason is then built
    // from the mode, the amount and the base.
    const reason = why.trim() || manualDiscountReason(mode, amount, of);
    // The rule keeps the percentage beside the amount it came to. Without a percentage there is no
    // rule, and the amount stands alone.
    void giving.give({ amount, reason, rule: percent ? { kind: 'percent', value: percent } : undefined });
  };
  // Below the tabs of a phone on its side there is room for the keys alone.
  const isLow = isSideways && !props.close;
  // Two flags give three layouts. Upright, all parts are stacked. Sideways with a close button,
  // the figure and the reason share a row above the keys. Sideways without one, figure and reason
  // stand in the left half and the keys in the right.
  return (
    <View style={styles.panel}>
      <PadScrollView style={styles.fill}>
        <View style={isLow ? styles.beside : styles.parts}>
          <View style={[styles.parts, isLow && styles.half]}>
            <View style={styles.head}>
              <View style={styles.modes}>
                <DiscountModeTabs value={mode} onChange={setMode} />
              </View>
              {props.close}
            </View>
            <Told>
              {amount > 0
                ? inPercent
                  ? `−${fmtIDR(amount)}`
                  : t('discountSheet.shareTpl', { percent: share })
                : (giving.hint ?? '')}
            </Told>
            <View style={isSideways && !isLow ? styles.beside : styles.parts}>
              <View style={isSideways && !isLow && styles.half}>
                <PadFigure offered={fresh && text !== ''} refused={most !== null}>
                  {padReadout(text, padMode)}
                </PadFigure>
              </View>
              <View style={isSideways && !isLow && styles.half}>
                <TextField
                  size="lg"
                  value={why}
                  maxLength={80}
                  placeholder={t('promo.why')}
                  accessibilityLabel={t('promo.why')}
                  onChangeText={setWhy}
                />
              </View>
            </View>
          </View>
          <View style={isLow && styles.half}>
            <PadGrid
              onKey={(key) => onKey(key as PadKey)}
              onEnter={save}
              restore={restore}
              onHoldBack={() => onKey('clear')}
              left={inPercent ? { k: ',', label: t('pad.comma') } : { k: '000' }}
              keyHeight={76}
            />
          </View>
        </View>
      </PadScrollView>
      <View style={styles.foot}>
        {discount && (
          <GhostButton tone="danger" onPress={() => void giving.give(null)}>
            {t('discountSheet.remove')}
          </GhostButton>
        )}
        <PrimaryCta
          label={
            most === null ? t('discountSheet.apply') : t('pad.mostTpl', { most: padReadout(most, padMode) })
          }
          {...(!isOff && { amount })}
          disabled={isOff}
          onPress={save}
          style={styles.save}
        />
      </View>
    </View>
  );
}

/**
 * One row above the figure: a fixed label on the left, and on the right what the typed figure
 * comes to, or the hint while nothing is typed.
 */
function Told({ children }: { children: string }) {
  const t = useEditorText();
  const isTight = useIsPadTight();
  // Returns after both hooks have run, because React needs the same hooks in each render. Dropping
  // the row leaves its height to the pad.
  if (isTight) return null;
  return (
    <View style={styles.told}>
      <SubText style={styles.small}>{t('promo.other')}</SubText>
      <SubText numberOfLines={1} style={styles.small}>
        {children}
      </SubText>
    </View>
  );
}

/**
 * Under web layout rules a flex child does not shrink below its content unless minHeight is 0.
 * With it the pad scrolls and the foot with its buttons stays in view.
 */
const styles = StyleSheet.create({
  panel: { flex: 1, minHeight: 0, gap: 10, padding: 16 },
  fill: { flex: 1, minHeight: 0 },
  parts: { gap: 10 },
  beside: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  half: { flex: 1 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  modes: { width: 180 },
  told: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  small: { fontSize: 14, lineHeight: 20, fontWeight: '500', fontVariant: ['tabular-nums'] },
  foot: { marginTop: 'auto', flexDirection: 'row', gap: 8 },
  save: { flex: 1 },
});
