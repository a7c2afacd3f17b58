import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { getCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import type { CartLine } from '../../order/cartLine';
import { isSoldOut } from '../pay/ranOut';
import { openSheet } from '../sheets';
import { useCountLine } from './useCountLine';

/** So many of a draft, as it is tapped on its line. `isNumbered`: each piece has a number of its own. */
export function useStepDraft(line: CartLine, isNumbered: boolean): (qty: number) => void {
  const t = useT();
  const toast = useToast();
  const count = useCountLine();
  return (qty) => {
    const isMore = qty > line.qty;
    const item = isMore && isNumbered && getCatalog().knownItemsById.get(line.itemId ?? '');
    // As on the menu: it was there when the guest ordered the first.
    if (isMore && !line.preorderMark && isSoldOut(line))
      toast.show(t('till.soldOutTpl', { name: line.name }), { tone: 'warn' });
    else if (item)
      openSheet({
        kind: isBundle(item) ? 'bundle' : 'serial',
        item,
        name: line.name,
        ...(line.variantLabel && { sizeId: line.itemVariantId }),
      });
    else count(line, qty);
  };
}
