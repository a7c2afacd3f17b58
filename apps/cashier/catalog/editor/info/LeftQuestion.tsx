/*
 * Words the question that is asked while stock still lies on a shelf, and shows it as a dialog.
 * useLeftText gives a function that turns a name and the remaining quantities into a title, and
 * LeftQuestion feeds it to EditorQuestion. The caller opens the dialog by passing left and gets
 * the answer through onAnswer.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { LeftAt } from '@meradin/wire/catalog/itemWrites';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { fmtStock } from '../../../kit/format/quantity';
import { EditorQuestion } from '../EditorQuestion';
import { useEditorText } from '../useEditorText';
import { stockLabelOf } from './stockLabelOf';

/** What still lies on which shelves. */
export function useLeftText(item: CatalogItem | null | undefined) {
  const t = useEditorText();
  const outlet = useTillOutlet();
  return (name: string, left: LeftAt): string => {
    // Without an item the quantity is written with no unit label.
    const text = (quantity: number) => fmtStock(quantity, item ? stockLabelOf(item) : '');
    const places = left.map(({ quantity, outlet_name }) =>
      t('itemRemoval.leftAt.placeTpl', { left: text(quantity), outlet: outlet_name }),
    );
    // One entry from another outlet is enough to list every place with its name: 3 here and 2
    // elsewhere gives both. If all of it lies in this outlet, the shorter title shows the first
    // quantity alone, or 0 for an empty list.
    return left.some(({ outlet_id }) => outlet_id !== outlet?.id)
      ? t('itemRemoval.leftAt.titleTpl', { name, places: places.join(', ') })
      : t('itemRemoval.left.titleTpl', { name, left: text(left[0]?.quantity ?? 0) });
  };
}

/** Before something that still lies on a shelf is no longer counted there. */
export function LeftQuestion(props: {
  item: CatalogItem;
  /** Of its size. */
  name: string;
  /**
   * Undefined keeps the dialog closed. The title is still worked out then, which is why an empty
   * list stands in for it.
   */
  left: LeftAt | undefined;
  yes: string;
  onAnswer: (yes: boolean) => void;
}) {
  const t = useEditorText();
  const leftText = useLeftText(props.item);
  return (
    <EditorQuestion
      open={props.left !== undefined}
      title={leftText(props.name, props.left ?? [])}
      body={t('itemRemoval.left.body')}
      yes={props.yes}
      no={t('common.cancel')}
      tone="danger"
      onAnswer={props.onAnswer}
    />
  );
}
