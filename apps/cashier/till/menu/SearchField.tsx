/*
 * Draws the search box over the menu and decides what Enter does with the text in it. The text
 * lives in the shared sell filter, so typing here narrows whatever else reads that filter. Enter
 * tries paying on an empty box, then ringing up a code, then adding the only product that matches,
 * and the first that applies ends it.
 */
import { getCart } from '../../cart/cartStore';
import { useEditorText } from '../../catalog/editor/useEditorText';
import { itemIdOfCode } from '../../catalog/findScanned';
import { ALL_CATEGORY_LABEL } from '../../catalog/projectCatalog';
import { getCatalog } from '../../catalog/useCatalog';
import { SearchBox } from '../../kit/form/SearchBox';
import { codeAtEnd } from '../../kit/scan/codeAtEnd';
import { useTillKind } from '../../order/tillKind';
import { useCan } from '../../session/permissions/useCan';
import { useTillActions } from '../order/actions';
import { useRing } from '../scan/useRing';
import { filterSellGrid, keepSearchInput, searchMenu, useSellFilter } from './sellFilter';
import { useAddToCart } from './useAddToCart';

const isKnown = (code: string) => itemIdOfCode(code, getCatalog()) !== undefined;

/** Finds what is sold by its name. */
export function SearchField(props: { iconOnly?: boolean; onPaper?: boolean }) {
  const t = useEditorText();
  const { query, category } = useSellFilter();
  const add = useAddToCart();
  const { scans } = useTillKind();
  const ring = useRing();
  const { pay } = useTillActions();
  const mayPay = useCan('sales.payment.take');
  /** Enter sells what has this code, or else the only one that is left. With nothing typed the guest pays. */
  const onEnter = (typed: string) => {
    // Some scanners send Enter twice.
    if (!typed && !scans && mayPay && getCart().order.length > 0) {
      pay();
      return;
    }
    // The whole text is tried as a code first, so a known code isn't cut down to a shorter one at
    // its end.
    const code = isKnown(typed) ? typed : codeAtEnd(typed, isKnown);
    if (scans && code) {
      // Only the code goes; words typed before it stay as the search. If 123 is the code, "teh123"
      // leaves "teh".
      searchMenu(typed.slice(0, -code.length));
      ring(code);
      return;
    }
    const catalog = getCatalog();
    // Products are compared with the category by name, so one that the catalog doesn't list gives
    // way to all of them.
    const shown = catalog.cats.includes(category) ? category : ALL_CATEGORY_LABEL;
    const found = filterSellGrid(catalog, shown, typed, itemIdOfCode(typed, catalog));
    const [only] = found;
    // Two matches or none leave the text standing, so the cashier can type on.
    if (!typed || !only || found.length > 1) return;
    searchMenu('');
    add(only);
  };
  return (
    <SearchBox
      {...props}
      // On a phone the camera stands beside it.
      forCodes={scans && !props.onPaper}
      value={query}
      onChange={searchMenu}
      onSubmit={onEnter}
      inputRef={keepSearchInput}
      label={t('till.search')}
    />
  );
}
