/*
 * Lists the packs an item is bought in and adds new ones in two steps: first a name, then how many
 * stock units it holds. Both steps share one typed value, whose isNamed flag decides which of the
 * two sheets is open; without a value both are closed. Finished packs go into the draft's altUnits
 * through changeDraft, and removing one filters it out of the same list.
 */
import { StyleSheet, View } from 'react-native';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { FormPart } from '../../../kit/form/FormPart';
import { TextField } from '../../../kit/form/TextField';
import { fmtQty } from '../../../kit/format/quantity';
import { I } from '../../../kit/icons/I';
import { ButtonSheet } from '../../../kit/modal/ButtonSheet';
import { PadEntrySheet } from '../../../kit/pad/PadEntrySheet';
import { ProblemText } from '../../../kit/text/ProblemText';
import { changeDraft, useTyped } from '../editorStore';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { PriceRow } from './more/PriceRow';

/**
 * A pack on its way to being added. Once isNamed is true, label holds the trimmed name and the
 * factor is being asked for; going back sets the flag to false and keeps the name.
 */
interface NewPack {
  label: string;
  isNamed: boolean;
}

/**
 * The upper limit handed to the pad for the number of stock units in one pack.
 */
const MOST = 9_999_999;
/**
 * Ignores case and surrounding spaces, so " Sak" and "sak" count as one name. The check for taken
 * names and the highlighted suggestion both rely on it.
 */
const sameName = (a: string, b: string) => a.trim().toLowerCase() === b.trim().toLowerCase();

/** How many stock units are in a pack; null for one of none, of one, or of a part. */
export const packFactor = (text: string): number | null => {
  // The text must be digits throughout, or the factor becomes 0 and is refused below. "25" gives
  // 25, while "1", "0" and "2.5" give null.
  const factor = /^\d+$/.test(text.trim()) ? Number(text) : 0;
  return factor >= 2 ? factor : null;
};

/** What an ingredient comes in: "sak" of 5.000 gram. Receiving, counting and recipes then take it, too. */
export function PurchaseUnitsPart() {
  const t = useEditorText();
  const { item, draft } = useOpenItem();
  const [pack, setPack] = useTyped<NewPack>('pack');
  // Falls back to pieces when the item isn't stored yet or its unit label is blank.
  const unit = item?.base_unit_label?.trim() || 'pcs';
  const { altUnits } = draft;
  const name = pack?.label.trim() ?? '';
  // Labels must stay unique in the list, since they serve as the React key and as what removal
  // goes by. The first sheet can't be passed while the name is taken.
  const isTaken = altUnits.some(({ label }) => sameName(label, name));
  const line = (factor: string) => t('recipe.packTpl', { name, qty: factor, unit });
  // Dropping the typed value closes whichever sheet is open and forgets the name with it.
  const close = () => setPack(undefined);
  return (
    <FormPart label={t('recipe.packs')} hint={altUnits.length === 0 ? t('recipe.packsHint') : undefined}>
      <View>
        {altUnits.map(({ label, factor }) => (
          <PriceRow
            key={label}
            label={label}
            note=""
            price={`${fmtQty(factor)} ${unit}`}
            removeLabel={t('recipe.packRemoveTpl', { name: label })}
            onRemove={() => changeDraft({ altUnits: altUnits.filter((each) => each.label !== label) })}
          />
        ))}
      </View>
      <GhostButton icon={I.Plus} onPress={() => setPack({ label: '', isNamed: false })}>
        {t('recipe.packAdd')}
      </GhostButton>
      <ButtonSheet
        open={pack !== undefined && !pack.isNamed}
        title={t('recipe.packName')}
        onClose={close}
        label={t('recipe.packNext')}
        disabled={name === '' || isTaken}
        onPress={() => setPack({ label: name, isNamed: true })}
      >
        <TextField
          purpose="itemName"
          maxLength={40}
          value={pack?.label ?? ''}
          onChangeText={(label) => setPack({ label, isNamed: false })}
          placeholder={t('recipe.packPlaceholder')}
          accessibilityLabel={t('recipe.packName')}
        />
        {isTaken && <ProblemText style={styles.taken}>{t('recipe.packTaken')}</ProblemText>}
        <View style={styles.names}>
          {t('recipe.packNames')
            .split('|')
            .map((label) => (
              <SelectChip
                key={label}
                label={label}
                selected={sameName(label, name)}
                onPress={() => setPack({ label, isNamed: false })}
              />
            ))}
        </View>
      </ButtonSheet>
      <PadEntrySheet
        open={pack?.isNamed === true}
        mode="count"
        max={MOST}
        thousandsKey
        title={t('recipe.packFactorTpl', { name, unit })}
        unit={unit}
        onClose={close}
        onBack={() => setPack({ label: name, isNamed: false })}
        liveLine={(text) =>
          text === '' ? null : packFactor(text) ? line(fmtQty(Number(text))) : t('recipe.packInvalid')
        }
        primaryLabel={t('recipe.packSave')}
        onSubmit={(text) => {
          // The pad hands over its raw text, so it is checked again here with the rule that the
          // live line uses.
          const factor = packFactor(text);
          // An invalid count leaves the sheet open with the name kept, so that the number can be
          // corrected.
          if (!factor) return;
          // Builds a new array instead of pushing, which leaves the draft's current list unchanged
          // until changeDraft replaces it.
          changeDraft({ altUnits: [...altUnits, { label: name, factor }] });
          close();
        }}
      />
    </FormPart>
  );
}

const styles = StyleSheet.create({
  taken: { marginTop: 8, fontSize: 14, lineHeight: 20 },
  names: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 16 },
});
