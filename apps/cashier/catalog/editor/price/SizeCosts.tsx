/*
 * Lists the cost of each size with the share of the price it leaves, and lets a cost be changed by
 * the way it came about. A size with a recipe leads to the recipe tab, while a cost without one
 * opens a pad sheet whose amount is written to the server at once, not to the draft. SizeCosts
 * decides what a tap does and passes that on; Row works out the margin and the note, and is
 * disabled where there is nothing to do.
 */
import { editorMargin } from '@meradin/domain/catalog/margin';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { patchVariant } from '../../../api/catalog/itemWrites';
import { useCurrentLang } from '../../../i18n/I18nProvider';
import { FormPart } from '../../../kit/form/FormPart';
import { formatPercent1 } from '../../../kit/format/percent';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { PadEntrySheet } from '../../../kit/pad/PadEntrySheet';
import { padMoney } from '../../../kit/pad/padValue';
import { Rupiah } from '../../../kit/text/Rupiah';
import { MutedText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useCostAccess } from '../../costAccess';
import { useSizeLabel } from '../../useSizeLabel';
import { itemWritten } from '../../visibilitySignal';
import { openTab } from '../editorStore';
import type { BookedCost } from '../recipe/bookedHpp';
import { isCostOfLoad, loadUnit, recipeCostLabel } from '../recipe/loadBasis';
import { chooseSize } from '../recipe/recipeSize';
import { useRecipeText } from '../recipe/useRecipeText';
import { useEditorText } from '../useEditorText';
import { useSaveAttempt } from '../useSaveAttempt';
import { useNetOfPrice } from './useNetOfPrice';

/**
 * A size paired with its booked cost. The cost's minor is null where there is no amount to show,
 * and isUnknown then tells "…" from the text for a cost that isn't set.
 */
interface SizeCost {
  size: ItemVariant;
  cost: BookedCost;
}

/** What each size costs and leaves. A recipe leads to its tab; a cost without one is typed here. */
export function SizeCosts({ item, costs }: { item: CatalogItem; costs: readonly SizeCost[] }) {
  const t = useRecipeText();
  const { editable } = useCostAccess();
  const sizeLabel = useSizeLabel();
  // The size whose cost is being typed, with the label its row had; it also keeps the pad sheet
  // open.
  const [typed, setTyped] = useState<SizeCost & { label: string }>();
  const { busy, problem, attempt } = useSaveAttempt();
  // The order matters: the sheet closes only after the write has succeeded. If patchVariant
  // throws, neither the signal nor the closing is reached, so the sheet stays open and can show
  // the problem in its live line.
  const save = (text: string) =>
    attempt(async () => {
      if (!typed) return;
      await patchVariant(typed.size.id, { unit_cost_minor: padMoney(text) });
      // Tells the rest of the catalog that the item was written, since this change bypasses the
      // draft.
      itemWritten();
      setTyped(undefined);
    });
  const title = loadUnit(t, item) ? recipeCostLabel(t, item) : t('phone.itemEditor.price.cost');
  return (
    <FormPart label={title}>
      <View>
        {costs.map((each, at) => {
          // A lone size needs no name of its own, so its row says what the cost is for instead.
          const label = costs.length > 1 ? sizeLabel(each.size, at) : recipeCostLabel(t, item);
          const open = () => {
            // The size is chosen before the tab is opened, so that the recipe tab starts with this
            // size.
            chooseSize(each.size.id);
            openTab('recipe');
          };
          // A cost that is still unknown can't be typed over, as the pad would start without the
          // current amount.
          const type = editable && !each.cost.isUnknown ? () => setTyped({ ...each, label }) : undefined;
          // The recipe goes first and doesn't depend on `editable`: someone who may only look can
          // still open it. With neither, onPress is undefined, which disables the row and drops
          // its chevron.
          const onPress = each.cost.recipe ? open : type;
          return (
            <Row key={each.size.id} {...each} label={label} onPress={onPress} isOfLoad={isCostOfLoad(item)} />
          );
        })}
      </View>
      <PadEntrySheet
        open={typed !== undefined}
        busy={busy}
        title={title}
        subtitle={typed?.label}
        initial={String(typed?.cost.minor ?? '')}
        replaceOnType
        onClose={() => setTyped(undefined)}
        primaryLabel={t('common.save')}
        onSubmit={(text) => void save(text)}
        liveLine={() => problem}
      />
    </FormPart>
  );
}

function Row({
  size,
  cost,
  label,
  onPress,
  isOfLoad,
}: SizeCost & { label: string; onPress: (() => void) | undefined; isOfLoad: boolean }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const net = useNetOfPrice(size.unit_price_minor);
  // No margin where the net price or the cost is missing, nor where the cost is that of a load,
  // since it would be set against the price of a single size. A cost of 0 does get one, because
  // the test is for null.
  const margin = net === null || cost.minor === null || isOfLoad ? null : editorMargin(net, cost.minor);
  // A recipe of a kind other than 'full' gets its own wording and a gold note.
  const isPart = cost.recipe && cost.recipe.kind !== 'full';
  // Missing pieces are falsy and filtered out, leaving none, one or two notes. Two are joined by a
  // dot on screen and by a comma in the hint.
  const note = [
    cost.recipe && t(isPart ? 'recipe.fromRecipePart' : 'recipe.fromRecipe'),
    margin && t('recipe.leavesTpl', { pct: formatPercent1(margin.pct, lang) }),
  ].filter(Boolean);
  return (
    <Press
      label={label}
      hint={note.join(', ')}
      disabled={!onPress}
      onPress={onPress}
      style={[styles.row, { borderColor: theme.rowRule }]}
    >
      <View style={styles.texts}>
        <Text style={styles.name}>{label}</Text>
        {note.length > 0 && (
          <Text style={[styles.note, { color: isPart ? theme.tonesGold.fg : theme.textSub }]}>
            {note.join(' · ')}
          </Text>
        )}
      </View>
      {cost.minor === null ? (
        <MutedText style={styles.figure}>{cost.isUnknown ? '…' : t('recipe.notSet')}</MutedText>
      ) : (
        <Rupiah amount={cost.minor} style={styles.figure} />
      )}
      {onPress && <I.Chevron size={18} color={theme.textMuted} />}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  texts: { flex: 1, gap: 1, paddingVertical: 8 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 17 },
  figure: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
