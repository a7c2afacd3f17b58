/*
 * Offers the sizes of an item as chips and hands the chosen id to the caller, which keeps it in
 * its form.
 */
import type { ItemVariant } from '@meradin/wire/catalog/items';
import { FormPart } from '../../../../kit/form/FormPart';
import { useSizeLabel } from '../../../useSizeLabel';
import { ChipChoice } from '../../info/ChipChoice';
import { useEditorText } from '../../useEditorText';

/** Which size a price is for. An item with only one asks nothing. */
export function SizeChips(props: {
  sizes: readonly ItemVariant[];
  value: string;
  /**
   * Called with a real id only: an empty answer from the chips is dropped, so a size can be
   * changed but not unchosen.
   */
  onChange: (id: string) => void;
}) {
  const t = useEditorText();
  const sizeLabel = useSizeLabel();
  // With nothing to choose, the form keeps the size it was started with.
  if (props.sizes.length < 2) return null;
  const options = props.sizes.map((size, at) => ({ id: size.id, label: sizeLabel(size, at) }));
  return (
    <FormPart label={t('catalogItemEditor.tab.variants')}>
      <ChipChoice options={options} value={props.value} onChange={(id) => id && props.onChange(id)} />
    </FormPart>
  );
}
