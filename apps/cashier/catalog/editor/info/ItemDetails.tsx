/*
 * Renders the less common fields of an item, choosing them by its kind, by whether its stock is
 * tracked and by the editor's vertical. Values come from the shared draft and go back through
 * changeDraft, while the stored item tells what held before this edit. The reorder reminder is the
 * intricate part: one tile stands for either of two fields in the draft, depending on whether low
 * stock is measured in pieces.
 */
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { useOutlets } from '../../../api/outlet/useTillOutlet';
import { clampText } from '../../../i18n/textLimits';
import { FormPart } from '../../../kit/form/FormPart';
import { TextAreaField } from '../../../kit/form/TextAreaField';
import { TextField } from '../../../kit/form/TextField';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { padQuantity, padTextOf } from '../../../kit/pad/padValue';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { changeDraft, editorVertical } from '../editorStore';
import { BarcodeField } from '../sizes/BarcodeField';
import { SkuField } from '../sizes/SkuField';
import { useIsRenamed, useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { PiecesPart } from '../weigh/PiecesPart';
import { AllergenPart } from './AllergenPart';
import { HalalPart } from './HalalPart';
import { RemoveButton } from './RemoveButton';
import { TagPart } from './TagPart';
import { TranslationParts } from './TranslationParts';

/** What only some items need. */
export function ItemDetails() {
  const t = useEditorText();
  const { draft, item } = useOpenItem();
  const isRenamed = useIsRenamed();
  // A wash contains no pork, but what a salon sells beside its work may be eaten.
  const isFood = editorVertical() !== 'service' || draft.kind === 'good';
  // Shapes several parts below: weighed items get the pieces part once stock is tracked, may take
  // decimals for the reminder, and have no minimum order.
  const isWeighed = draft.kind === 'weight';
  // The stock of a package is that of its parts.
  const isCounted = !isBundle(draft);
  const hasOthers = useOutlets().length > 1;
  // True only when this edit switches off tracking that the stored item had, with more than one
  // outlet around. It merely changes the description under the toggle. A new item has nothing
  // stored, so it keeps the usual hint.
  const endsEverywhere = hasOthers && item?.is_inventory_tracked && !draft.trackStock;
  // Null unless a weighed item measures its low stock in pieces. The minimum, its setter, the
  // tile's mode and its unit all follow this one value, so that a number read as pieces is also
  // written as pieces.
  const pieces = isWeighed && draft.dualUnit?.low_stock_unit === 'piece' ? draft.dualUnit : null;
  // With pieces and a reorder_threshold_pieces of 12 the tile shows 12 and counts whole pieces.
  // Without them it shows reorderThreshold, which for a weighed item may be a decimal such as 1.5.
  // A minimum of 0 or none leaves the tile empty, with a dash as its placeholder.
  const minimum = pieces ? pieces.reorder_threshold_pieces : draft.reorderThreshold;
  // A minimum of 0 is written in two ways: for pieces the field becomes undefined, while
  // reorderThreshold keeps the 0. The rest of dualUnit is spread back in because changeDraft gets
  // that object whole.
  const setMinimum = (least: number) =>
    changeDraft(
      pieces
        ? { dualUnit: { ...pieces, reorder_threshold_pieces: least || undefined } }
        : { reorderThreshold: least },
    );
  // Serials and batches are offered only for a 'good' whose stock is tracked, and the reminder
  // only for what is tracked and no bundle. Switching tracking off hides these rows but clears
  // none of their values here. The unit of the reminder is the label of the pieces, else the
  // weight unit or 'gram' for a weighed item, else the base unit of the stored item, if it has
  // one.
  return (
    <>
      {isCounted && (
        <ToggleRow
          label={t('catalogItemEditor.field.trackStock')}
          desc={t(
            endsEverywhere
              ? 'catalogItemEditor.field.trackStockEnds'
              : 'catalogItemEditor.field.trackStockHint',
          )}
          value={draft.trackStock}
          onChange={(trackStock) => changeDraft({ trackStock })}
          last
        />
      )}
      {draft.kind === 'good' && draft.trackStock && (
        <>
          <ToggleRow
            label={t('tracked.serials')}
            desc={t('tracked.serialsHint')}
            value={draft.tracksSerials}
            onChange={(tracksSerials) => changeDraft({ tracksSerials })}
          />
          <ToggleRow
            label={t('tracked.batches')}
            desc={t('tracked.batchesHint')}
            value={draft.tracksBatches}
            onChange={(tracksBatches) => changeDraft({ tracksBatches })}
            last
          />
        </>
      )}
      {isWeighed && draft.trackStock && <PiecesPart />}
      {isCounted && draft.trackStock && (
        <FormPart
          label={t('catalogItemEditor.field.reorder')}
          hint={t('catalogItemEditor.field.reorderHint')}
        >
          <PadAmountTile
            mode={isWeighed && !pieces ? 'decimal' : 'count'}
            decimals={3}
            max={999_999}
            // It is counted as it is sold, and an ingredient as it is kept: a 1 for a kilogram would be a gram.
            unit={
              pieces?.label ??
              (isWeighed ? draft.weightUnitLabel || 'gram' : item?.base_unit_label || undefined)
            }
            title={t('catalogItemEditor.field.reorder')}
            value={minimum ? padTextOf(minimum) : ''}
            onChange={(text) => setMinimum(Number(padQuantity(text)))}
            placeholder="—"
          />
        </FormPart>
      )}
      <FormPart label={t('catalogItemEditor.field.subtitle')}>
        <TextField
          purpose="itemName"
          value={draft.subtitle['id-ID'] ?? ''}
          onChangeText={(text) =>
            changeDraft({ subtitle: { ...draft.subtitle, 'id-ID': clampText(text, 'itemName') } })
          }
          placeholder={t('catalogItemEditor.field.subtitlePlaceholder')}
          accessibilityLabel={t('catalogItemEditor.field.subtitle')}
        />
      </FormPart>
      <TranslationParts of="subtitle" />
      <FormPart label={t('catalogItemEditor.field.description')}>
        <TextAreaField
          purpose="note"
          value={draft.desc['id-ID'] ?? ''}
          onChangeText={(text) => changeDraft({ desc: { ...draft.desc, 'id-ID': text } })}
          placeholder={t('catalogItemEditor.field.descriptionPlaceholder')}
          accessibilityLabel={t('catalogItemEditor.field.description')}
        />
      </FormPart>
      <TranslationParts of="desc" />
      {!isRenamed && <TranslationParts of="name" />}
      <BarcodeField
        value={draft.barcode}
        sizeId={item?.sole_variant_id}
        onChange={(barcode) => changeDraft({ barcode: clampText(barcode, 'barcode') })}
      />
      <SkuField
        value={draft.sku}
        onChange={(sku) => changeDraft({ sku })}
        hint={t('catalogItemEditor.field.skuHint')}
      />
      {!isWeighed && (
        <FormPart
          label={t('catalogItemEditor.field.minOrder')}
          hint={t('catalogItemEditor.field.minOrderHint')}
        >
          <PadAmountTile
            mode="count"
            max={99}
            title={t('catalogItemEditor.field.minOrder')}
            value={draft.minOrderText}
            onChange={(minOrderText) => changeDraft({ minOrderText })}
            placeholder="1"
          />
        </FormPart>
      )}
      {isFood && <HalalPart />}
      {isFood && <AllergenPart />}
      <TagPart />
      <ToggleRow
        label={t('catalogItemEditor.field.isSignature')}
        value={draft.isSignature}
        onChange={(isSignature) => changeDraft({ isSignature })}
        last
      />
      <RemoveButton />
    </>
  );
}
