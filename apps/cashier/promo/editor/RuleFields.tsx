/*
 * Chooses the inputs that set what an offer gives, following the kind of the draft. RuleFields
 * branches first to the play-and-pay controls, then to the item rule for bxgy and bundle_price,
 * and otherwise shows a percentage or an amount, with a minimum spend for threshold offers. The
 * draft comes down through props and edits go out through changeDraft, so the inputs here keep no
 * copy of it. Faults arrive as one set, from which the inputs look up their own key.
 */
import type { PromoDraft } from '@meradin/domain/promo/draft/promoDraft';
import type { PromoDraftError } from '@meradin/domain/promo/draft/validateDraft';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { IconButton } from '../../kit/controls/IconButton';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { PadField } from '../../kit/settings/PadField';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { Fault } from './Fault';
import { ItemPicker } from './ItemPicker';
import { changeDraft } from './promoEditing';
import { PlayPayFields } from './RentalFields';
import { usePromoItems } from './usePromoItems';

interface FieldsProps {
  draft: PromoDraft;
  /**
   * Covers the whole draft, so a component may receive faults that belong to inputs it does not
   * draw.
   */
  faults: ReadonlySet<PromoDraftError>;
}

/** What the offer gives, by its kind. */
export function RuleFields({ draft, faults }: FieldsProps) {
  const t = useT();
  // This kind leaves before the general layout because its discount comes from minutes; it shares
  // just the cap, maxOffRp, with the percentage offers.
  if (draft.kind === 'play_pay') {
    return (
      <>
        <PlayPayFields draft={draft} isFaulty={faults.has('playPay')} />
        <Money draft={draft} faults={faults} field="maxOffRp" name="most" />
      </>
    );
  }
  // Both kinds are built around a list of items, so one component serves them and tells them apart
  // by the kind.
  if (draft.kind === 'bxgy' || draft.kind === 'bundle_price')
    return <ItemRule draft={draft} faults={faults} />;
  const isThreshold = draft.kind === 'threshold_spend';
  // A threshold offer can go either way: with thresholdMode 'percent' it shows the percentage and
  // its cap, with 'amount' the plain amount. The percentage is handed to the pad with a comma, so
  // a draft holding "12.5" shows "12,5", and the text from the pad is stored as it comes.
  const inPercent = draft.kind === 'percent_off' || (isThreshold && draft.thresholdMode === 'percent');
  return (
    <>
      {isThreshold && (
        <Money draft={draft} faults={faults} field="minSubtotalRp" fault="minSubtotal" name="min" />
      )}
      {isThreshold && (
        <View style={styles.modes}>
          <SegmentedTabs
            fullWidth
            segments={[
              { id: 'percent', label: '%' },
              { id: 'amount', label: 'Rp' },
            ]}
            value={draft.thresholdMode}
            onChange={(thresholdMode) => changeDraft({ thresholdMode })}
          />
        </View>
      )}
      {inPercent ? (
        <>
          <FormPart label={t('promoEditor.percent')} more={faults.has('percent') && <Fault name="percent" />}>
            <PadField
              mode="percent"
              max={100}
              decimals={2}
              title={t('promoEditor.percent')}
              value={draft.percent.replace('.', ',')}
              onChange={(percent) => changeDraft({ percent })}
            />
          </FormPart>
          <Money draft={draft} faults={faults} field="maxOffRp" name="most" />
        </>
      ) : (
        <Money draft={draft} faults={faults} field="amountRp" fault="amount" name="amount" />
      )}
    </>
  );
}

/**
 * One money input for four draft fields. Dots are taken out before the value reaches the pad, so
 * "25.000" is passed as "25000", and the pad's text goes into the draft unchanged.
 */
function Money(
  props: FieldsProps & {
    /**
     * Doubles as the key that is read and the key that is written, so a name added here must be a
     * text field of the draft.
     */
    field: 'minSubtotalRp' | 'maxOffRp' | 'amountRp' | 'bundlePriceRp';
    /**
     * Picks the label under promoEditor, apart from the draft key; 'most' also brings the hint
     * about the cap.
     */
    name: 'min' | 'most' | 'amount' | 'price';
    /**
     * Left out for maxOffRp, which therefore shows no fault mark of its own.
     */
    fault?: PromoDraftError;
  },
) {
  const t = useT();
  const { draft, field, name, fault } = props;
  const label = t(`promoEditor.${name}`);
  return (
    <FormPart
      label={label}
      hint={name === 'most' ? t('presetEditor.mostHint') : undefined}
      more={fault && props.faults.has(fault) && <Fault name={fault} />}
    >
      <PadField
        title={label}
        value={draft[field].replaceAll('.', '')}
        onChange={(text) => changeDraft({ [field]: text })}
      />
    </FormPart>
  );
}

/**
 * Edits the items of an offer together with the numbers around them. A bxgy offer gets buy and get
 * counts, a free or cheaper choice and the chip for all items; a bundle gets a count on each item
 * and one price.
 */
function ItemRule({ draft, faults }: FieldsProps) {
  const t = useT();
  const theme = useThemeOnly();
  // The list feeds the picker, while the lookup gives names to the items already in the draft.
  const { items, itemsById } = usePromoItems();
  // Kept here and not in the draft, since whether the picker is open says nothing about the offer.
  const [isPicking, setPicking] = useState(false);
  const isBundle = draft.kind === 'bundle_price';
  const { products, productScope } = draft;
  // Shared by the picker and the cross on a chip, so adding and dropping follow the same rule. It
  // also sets the scope to 'specific', since the chosen items are drawn under that scope alone;
  // picking one while all items are covered would otherwise show no chip.
  const toggle = (itemId: string) => {
    // Filtering first answers whether the item was there: a shorter list means it was, and that
    // list is the result. With A and B chosen, toggling A leaves B, and toggling C finds nothing
    // to remove and appends C with a quantity of 1.
    const rest = products.filter((each) => each.itemId !== itemId);
    changeDraft({
      productScope: 'specific',
      products: rest.length < products.length ? rest : [...rest, { itemId, qty: 1 }],
    });
  };
  // Rebuilds the matching entry in its place, so the chips keep their order while a count changes.
  // The stepper that calls it is drawn for bundles and holds the count between 1 and 20.
  const countOf = (itemId: string, qty: number) =>
    changeDraft({ products: products.map((each) => (each.itemId === itemId ? { itemId, qty } : each)) });
  // The same list of items is reported under a different key for each kind, and the mark beside
  // the items must look up the right one.
  const fault = isBundle ? 'bundleItems' : 'products';
  return (
    <>
      {!isBundle && (
        <View style={styles.rule}>
          <Text style={styles.word}>{t('promoEditor.buy')}</Text>
          <CountStepper
            count={draft.buyQty}
            min={1}
            max={99}
            onChange={(buyQty) => changeDraft({ buyQty })}
          />
          <Text style={styles.word}>{t(draft.partial ? 'promoEditor.getLess' : 'promoEditor.get')}</Text>
          <CountStepper
            count={draft.getQty}
            min={1}
            max={99}
            onChange={(getQty) => changeDraft({ getQty })}
          />
        </View>
      )}
      {!isBundle && (
        <FormPart label={t('promoEditor.gives')} more={faults.has('partial') && <Fault name="partial" />}>
          <SegmentedTabs
            fullWidth
            segments={[
              { id: 'free', label: t('promoEditor.free') },
              { id: 'partial', label: t('promoEditor.cheaper') },
            ]}
            value={draft.partial ? 'partial' : 'free'}
            onChange={(how) => changeDraft({ partial: how === 'partial' })}
          />
          {draft.partial && (
            <PadField
              mode="percent"
              max={99}
              title={t('promoEditor.percent')}
              value={draft.partialPercent.replace('.', ',')}
              onChange={(partialPercent) => changeDraft({ partialPercent })}
            />
          )}
        </FormPart>
      )}
      <FormPart
        label={t('promoEditor.items')}
        hint={isBundle ? undefined : t('promoEditor.cheapest')}
        more={faults.has(fault) && <Fault name={fault} />}
      >
        <View style={styles.chips}>
          {!isBundle && (
            <SelectChip
              label={t('promoEditor.all')}
              selected={productScope === 'all'}
              onPress={() => changeDraft({ productScope: productScope === 'all' ? 'specific' : 'all' })}
            />
          )}
          {productScope === 'specific' &&
            products.map(({ itemId, qty }) => {
              // An item that the lookup does not know keeps its chip under a substitute name, so
              // it can still be seen and dropped. The chip for all items changes just the scope
              // and leaves this list in the draft, so switching back shows the same items again.
              const name = itemsById.get(itemId)?.name ?? t('promoEditor.gone');
              return (
                <View key={itemId} style={[styles.chip, { borderColor: theme.chipBorder }]}>
                  <Text numberOfLines={1} style={styles.item}>
                    {name}
                  </Text>
                  {isBundle && (
                    <CountStepper count={qty} min={1} max={20} onChange={(count) => countOf(itemId, count)} />
                  )}
                  <IconButton
                    icon={I.X}
                    size={16}
                    label={t('promoEditor.dropTpl', { name })}
                    onPress={() => toggle(itemId)}
                  />
                </View>
              );
            })}
          <Press
            testID="promo-pick"
            label={t('promoEditor.pick')}
            onPress={() => setPicking(true)}
            style={[styles.chip, styles.add, { borderColor: theme.chipBorder }]}
          >
            <I.Plus size={18} color={theme.textSub} />
            <Text style={styles.item}>{t('promoEditor.item')}</Text>
          </Press>
        </View>
      </FormPart>
      {isBundle && (
        <Money draft={draft} faults={faults} field="bundlePriceRp" fault="bundlePrice" name="price" />
      )}
      {isPicking && (
        <ItemPicker
          items={items}
          chosen={new Set(products.map(({ itemId }) => itemId))}
          onToggle={toggle}
          onClose={() => setPicking(false)}
        />
      )}
    </>
  );
}

/**
 * In a chip, maxWidth and the shrinking item text work together: a long name is cut to one line
 * and leaves room for the stepper and the cross.
 */
const styles = StyleSheet.create({
  modes: { marginBottom: 20 },
  rule: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12, marginBottom: 20 },
  word: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: {
    minHeight: 44,
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 14,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  add: { paddingRight: 14 },
  item: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
