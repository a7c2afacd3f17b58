/*
 * Lets staff fill a bundle choice by choice and set options for each chosen part, then hands the
 * finished result to the caller. Two pieces of state drive it: picks, the option ids per choice,
 * and wishes, the modifiers per option id. On each render both are checked against the current
 * catalog and combined into the parts, the price and whether the button is enabled. Choice only
 * displays and reports taps; all state stays in the overlay.
 */
import {
  type BundlePicks,
  bundlePicksComplete,
  bundleTotal,
  togglePick,
} from '@meradin/domain/catalog/bundlePicks';
import {
  emptyModifierSelection,
  groupsFallingShort,
  selectionFromIds,
  selectionPriceDelta,
} from '@meradin/domain/options/selection';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { chosenOptions } from '../../cart/newLine';
import { type BundleChoice, type BundleOption, bundleChoices } from '../../catalog/bundleChoices';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { CartLine } from '../../order/cartLine';
import { recordRecentNote } from '../../order/recentNotes';
import { ChoiceButton } from '../line/ChoiceButton';
import { NoteField } from '../line/NoteField';
import type { OptionPicks } from '../line/OptionGroups';
import { type BundleResult, bundleResult, type PartOptions, projectBundleChildren } from './bundleResult';
import { PartWishes } from './PartWishes';

/** A guest puts a package together: choice by choice, and how each part is wanted. */
export function BundleCfgOverlay(props: {
  open: boolean;
  product: { id: string; name: string; price: number };
  /** As it was when the guest began to choose. */
  item: CatalogItem;
  /** What is in it already. */
  parts?: readonly CartLine[];
  showNote?: boolean;
  onCancel: () => void;
  onConfirm: (result: BundleResult) => void;
}) {
  const { product, parts, showNote } = props;
  const t = useT();
  const locale = useLocale();
  const { itemsById } = useCatalog();
  // Undefined once the item is off sale; the sheet then works from the item passed in and shows a
  // note.
  const onSale = itemsById.get(product.id);
  // Switched off while a guest chooses, it keeps what they have been told they can have.
  const choices = bundleChoices(onSale ?? props.item, itemsById, locale);
  // Runs on the first render only: existing parts are turned back into picks, and an empty bundle
  // starts with what leaves no choice.
  const [tapped, setPicks] = useState<BundlePicks>(() =>
    parts?.length ? picksOf(choices, parts) : onlyWays(choices),
  );
  // Worked out on each render instead of stored, so an option that disappears from its choice also
  // leaves the price and the completeness check at once.
  const picks = stillThere(choices, tapped);
  // Kept apart from the picks, so unpicking a part and picking it again brings its wishes back.
  const [wishes, setWishes] = useState(() => wishesOf(choices, parts ?? []));
  const [full, setFull] = useState('');
  const [note, setNote] = useState('');
  const [allergy, setAllergy] = useState(false);

  // Covers every option, picked or not; projectBundleChildren gets the picks as well.
  const partOptions = Object.fromEntries(
    choices.flatMap(({ options }) =>
      options.map((option) => [option.id, wishOf(option, wishes[option.id], locale)]),
    ),
  );
  const chosen = projectBundleChildren(choices, picks, partOptions);
  // Enough picks are not sufficient: a picked part that has sold out, or one whose required
  // options are still missing, keeps the button disabled.
  const isComplete =
    bundlePicksComplete(choices, picks) &&
    chosen.every(({ option }) => !option.isOut && !lacksWish(option, wishes[option.id]));

  const pick = (choice: BundleChoice, optionId: string) => {
    // togglePick answers "full" when the choice takes no more. The picks then stay as they are and
    // that choice shows its limit; any tap that succeeds clears the mark again.
    const next = togglePick(picks, choice, optionId);
    setFull(next === 'full' ? choice.id : '');
    if (next !== 'full') setPicks(next);
  };
  const confirm = () => {
    const about = { itemId: product.id, name: product.name, unitPriceMinor: product.price };
    // A note of blanks only is left out of the result, and so is the allergy flag unless it is
    // set.
    const written = note.trim();
    props.onConfirm(
      bundleResult(
        { ...about, ...(showNote && written && { note: written }), ...(allergy && { allergy }) },
        chosen,
      ),
    );
    if (showNote) void recordRecentNote(note, props.item.id);
  };

  return (
    <ButtonSheet
      open={props.open}
      title={product.name}
      width={640}
      onClose={props.onCancel}
      label={t(parts ? 'common.save' : 'customization.add')}
      amount={bundleTotal(choices, picks, partOptions, product.price)}
      disabled={!isComplete}
      onPress={confirm}
    >
      <View style={styles.body}>
        {!onSale && <Note tone="gold">{t('bundlePicker.offSale')}</Note>}
        {choices.map((choice) => (
          <Choice
            key={choice.id}
            choice={choice}
            picked={picks[choice.id] ?? []}
            isFull={full === choice.id}
            onPick={(optionId) => pick(choice, optionId)}
            wishes={wishes}
            onWish={(optionId, wish) => setWishes({ ...wishes, [optionId]: wish })}
          />
        ))}
        {showNote && (
          <NoteField
            itemId={props.item.id}
            note={note}
            onChange={setNote}
            allergy={allergy}
            onAllergy={setAllergy}
          />
        )}
      </View>
    </ButtonSheet>
  );
}

/** What the kitchen has taken off sale meanwhile has to be chosen anew. */
const stillThere = (choices: readonly BundleChoice[], picks: BundlePicks): BundlePicks =>
  Object.fromEntries(
    choices.map(({ id, options }) => [
      id,
      (picks[id] ?? []).filter((picked) => options.some((option) => option.id === picked)),
    ]),
  );

/** Where there is just one way to choose, it is chosen. */
export const onlyWays = (choices: readonly BundleChoice[]): BundlePicks =>
  Object.fromEntries(
    choices.map(({ id, minPick, options }) => {
      // Sold-out options do not count. With a minimum of 2 and two options left, both are picked;
      // with a minimum of 1 and three left, none is. A single optional extra has a minimum of 0
      // and so is not picked for the guest.
      const there = options.filter(({ isOut }) => !isOut);
      return [id, there.length === minPick ? there.map((option) => option.id) : []];
    }),
  );

/**
 * Needs both the slot and the variant to match, so a variant offered in two slots is not mistaken
 * for the other.
 */
const isPart = (choice: BundleChoice, option: BundleOption) => (part: CartLine) =>
  part.bundleSlotId === choice.id && part.itemVariantId === option.itemVariantID;

/**
 * Goes by the options on offer, so a part that no longer has one is not picked and has to be
 * chosen again.
 */
const picksOf = (choices: readonly BundleChoice[], parts: readonly CartLine[]): BundlePicks =>
  Object.fromEntries(
    choices.map((choice) => [
      choice.id,
      choice.options.filter((option) => parts.some(isPart(choice, option))).map(({ id }) => id),
    ]),
  );

/**
 * Rebuilds the wishes from the saved modifier ids, for parts that have any recorded. Other options
 * get no entry and count as untouched.
 */
const wishesOf = (
  choices: readonly BundleChoice[],
  parts: readonly CartLine[],
): Readonly<Record<string, OptionPicks>> =>
  Object.fromEntries(
    choices.flatMap((choice) =>
      choice.options.flatMap((option) => {
        const part = parts.find(isPart(choice, option));
        if (!part?.modifierIds) return [];
        const selection = selectionFromIds(groupsOf(option), part.modifierIds);
        return [[option.id, { selection, quantities: part.modifierQuantities ?? {} }]];
      }),
    ),
  );

/**
 * An item without modifier groups has an empty list, so it can never fall short of a required
 * option.
 */
const groupsOf = ({ item }: BundleOption) => item.modifier_groups ?? [];
const nothingWished = (option: BundleOption): OptionPicks => ({
  selection: emptyModifierSelection(groupsOf(option)),
  quantities: {},
});

/**
 * An option nobody has touched is judged by an empty selection, so a required group blocks the
 * bundle even before its wishes are opened.
 */
export const lacksWish = (option: BundleOption, wish = nothingWished(option)) =>
  groupsFallingShort(groupsOf(option), wish.selection).length > 0;

/**
 * Translates what was tapped into ids, labels and a price difference; an untouched option adds
 * nothing to the price.
 */
function wishOf(option: BundleOption, wish: OptionPicks | undefined, locale: string): PartOptions {
  if (!wish) return { ids: [], labels: [], priceDelta: 0 };
  const { selection, quantities } = wish;
  const { modifierIds, modifiers, modifierQuantities } = chosenOptions(
    groupsOf(option),
    selection,
    quantities,
    locale,
  );
  // The price difference is asked for the option's own variant and includes the quantities.
  return {
    ids: modifierIds ?? [],
    labels: modifiers ?? [],
    quantities: modifierQuantities,
    priceDelta: selectionPriceDelta(groupsOf(option), selection, quantities, option.itemVariantID),
  };
}

/**
 * Shows one choice with its rule, its options and, below them, the wishes for parts already
 * picked. Taps go up through onPick and onWish, and the new state comes back as props.
 */
function Choice(props: {
  choice: BundleChoice;
  picked: readonly string[];
  /** Somebody has just tapped one too many. */
  isFull: boolean;
  onPick: (optionId: string) => void;
  wishes: Readonly<Record<string, OptionPicks>>;
  onWish: (optionId: string, wish: OptionPicks) => void;
}) {
  const { choice, picked, isFull } = props;
  const t = useT();
  const theme = useThemeOnly();
  // Turns the rule gold while picks are missing, the same colour as when one too many was tapped.
  const isShort = picked.length < choice.minPick;
  // Only picked options with at least one modifier to offer get a block of wishes.
  const customisable = choice.options.filter(
    (option) => picked.includes(option.id) && groupsOf(option).some(({ modifiers }) => modifiers.length > 0),
  );
  return (
    <View role="group" aria-label={choice.name}>
      <View style={styles.heading}>
        <Text style={styles.title}>{choice.name}</Text>
        <Text style={[styles.rule, { color: isShort || isFull ? theme.tonesGold.fg : theme.textMuted }]}>
          {isFull ? t('bundlePicker.fullTpl', { n: choice.maxPick }) : ruleText(choice, t)}
        </Text>
      </View>
      <View style={styles.options}>
        {choice.options.map((option) => (
          <View key={option.id} style={styles.option}>
            <ChoiceButton
              role={choice.maxPick > 1 ? 'checkbox' : 'radio'}
              label={option.label}
              amount={option.upchargeMinor}
              chosen={picked.includes(option.id)}
              off={option.isOut ? t('till.soldOut') : undefined}
              onPress={() => props.onPick(option.id)}
            />
          </View>
        ))}
      </View>
      {customisable.map((option) => (
        <PartWishes
          key={option.id}
          option={option}
          groups={groupsOf(option)}
          wish={props.wishes[option.id] ?? nothingWished(option)}
          onChange={(wish) => props.onWish(option.id, wish)}
        />
      ))}
    </View>
  );
}

/**
 * The order of the tests matters: 2 to 2 reads as exactly 2, 1 to 3 as a range, and of the rest 0
 * to 1 is simply optional while 0 to 3 reads as up to 3.
 */
function ruleText({ minPick: min, maxPick: max }: BundleChoice, t: Translate): string {
  if (min === max) return t('sellItem.ruleRequiredExactTpl', { n: min });
  if (min > 0) return t('sellItem.ruleRequiredRangeTpl', { min, max });
  return max === 1 ? t('sellItem.ruleOptional') : t('customization.hintUpToTpl', { max });
}

/**
 * The negative margin of the options row cancels the padding of each option, so the two columns
 * line up with the heading while keeping a gap of 8 between them.
 */
const styles = StyleSheet.create({
  body: { gap: 20, paddingVertical: 4 },
  heading: { flexDirection: 'row', alignItems: 'baseline', gap: 8, marginBottom: 8 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  rule: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  options: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  option: { width: '50%', padding: 4 },
});
