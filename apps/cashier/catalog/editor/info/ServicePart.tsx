import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { FormPart } from '../../../kit/form/FormPart';
import { Segmented } from '../../../kit/settings/Segmented';
import { isIngredient } from '../../isIngredient';
import { changeDraft, editorVertical } from '../editorStore';
import type { ItemDraft } from '../itemDraft';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';

const CLASSES = ['service', 'goods'] as const;

/** A service business also sells things over the counter. Those are counted; work isn't. */
export const soldAs = (revenueClass: (typeof CLASSES)[number], { kind }: ItemDraft): Partial<ItemDraft> => ({
  revenueClass,
  trackStock: revenueClass === 'goods',
  ...(kind !== 'weight' && { kind: revenueClass === 'goods' ? 'good' : 'service' }),
});

export function ServicePart() {
  const t = useEditorText();
  const { item, draft } = useOpenItem();
  if (editorVertical() !== 'service' || !draft.revenueClass || isBundle(draft)) return null;
  if (item && isIngredient(item)) return null;
  return (
    <FormPart label={t('service.sells')}>
      <Segmented
        full
        options={CLASSES.map((id) => ({ id, label: t(`service.${id}`) }))}
        value={draft.revenueClass}
        onChange={(id) => changeDraft(soldAs(id, draft))}
      />
    </FormPart>
  );
}
