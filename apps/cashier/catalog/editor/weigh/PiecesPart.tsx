/*
 * Edits the draft's `dualUnit`, the second way of counting goods that are sold by weight. The
 * object itself is the switch: null means off, and the other fields are drawn only while it
 * exists. Nothing is kept locally, so each field reads the open draft and writes a whole new
 * `dualUnit` back to the editor store.
 */
import { gramsPerUnit } from '@meradin/domain/stock/dualUnit';
import type { DualUnit } from '@meradin/wire/catalog/dualUnit';
import { StyleSheet, View } from 'react-native';
import { FormPart } from '../../../kit/form/FormPart';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { padQuantity, padTextOf } from '../../../kit/pad/padValue';
import { Segmented } from '../../../kit/settings/Segmented';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { changeDraft } from '../editorStore';
import { ChipChoice } from '../info/ChipChoice';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { PIECE_WORDS } from './pieceWords';

const MOST = 9_999;

/** Three chickens, 4.2 kg: what is sold by weight may be counted in pieces, too. */
export function PiecesPart() {
  const t = useEditorText();
  const { draft } = useOpenItem();
  // An empty label counts as grams, here as in `SellUnitPart`, so both show the same unit.
  const unit = draft.weightUnitLabel || 'gram';
  const dual = draft.dualUnit;
  // A unit without a known weight in grams gets no piece fields. The return has to stay below the
  // hooks, which must run on every render.
  if (!gramsPerUnit(unit)) return null;
  // Merges one field into the current object, because `changeDraft` is given `dualUnit` as a whole
  // and the other fields would be lost otherwise. While the switch is off it does nothing.
  const change = (part: Partial<DualUnit>) => dual && changeDraft({ dualUnit: { ...dual, ...part } });
  // A stored word outside the usual three is added as a fourth chip, so that the current choice
  // stays visible and can be picked again.
  const words = dual && !PIECE_WORDS.includes(dual.label) ? [...PIECE_WORDS, dual.label] : PIECE_WORDS;
  // Switching off drops the word, the weight of a piece and the stock unit together; switching on
  // again starts from the first word alone.
  return (
    <>
      <ToggleRow
        label={t('pieces.on')}
        desc={t('pieces.onHint')}
        value={dual !== null}
        onChange={(isOn) => changeDraft({ dualUnit: isOn ? { label: PIECE_WORDS[0]! } : null })}
        last={dual === null}
      />
      {dual && (
        <>
          <ToggleRow
            label={t('pieces.askTpl', { label: dual.label })}
            desc={t('pieces.askHint')}
            value={dual.ask_at_sale === true}
            onChange={(ask_at_sale) => change({ ask_at_sale })}
            last
          />
          <View style={styles.first}>
            <FormPart label={t('pieces.word')}>
              <ChipChoice
                options={words.map((id) => ({ id, label: id }))}
                value={dual.label}
                onChange={(label) => label && change({ label })}
              />
            </FormPart>
          </View>
          <FormPart label={t('pieces.nominalTpl', { label: dual.label })} hint={t('pieces.nominalHint')}>
            <PadAmountTile
              mode="decimal"
              decimals={3}
              max={MOST}
              unit={unit}
              title={t('pieces.nominalTpl', { label: dual.label })}
              value={padTextOf(Number(dual.nominal_qty_per_piece ?? Number.NaN))}
              onChange={(text) => change({ nominal_qty_per_piece: padQuantity(text) ?? undefined })}
              placeholder="—"
              clearLabel={t('pieces.nominalNone')}
            />
          </FormPart>
          <FormPart label={t('pieces.lowIn')}>
            <Segmented
              full
              options={[
                { id: 'piece', label: dual.label },
                { id: 'weight', label: unit },
              ]}
              value={dual.low_stock_unit ?? 'weight'}
              onChange={(low_stock_unit) => change({ low_stock_unit })}
            />
          </FormPart>
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({ first: { marginTop: 12 } });
