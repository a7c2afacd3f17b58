/*
 * Shows the lines of the cart that are still drafts, leaving out the components of packages, and
 * hands them to LineList with a hint for when there are none.
 */
import { isPaketComponent } from '@meradin/domain/bill/billLine';
import { StyleSheet } from 'react-native';
import { draftsOf } from '../../cart/cart';
import { useCartAtOnce } from '../../cart/cartStore';
import { useEditorText } from '../../catalog/editor/useEditorText';
import { MutedText } from '../../kit/text/Text';
import { emptyTillSlot } from '../../shell/emptyTillSlot';
import { LineList } from './LineList';

/** What the guest wants and the kitchen doesn't have yet. */
export function DraftLines() {
  const drafts = draftsOf(useCartAtOnce((cart) => cart));
  // A package names its parts itself.
  return <LineList lines={drafts.filter((line) => !isPaketComponent(line))} empty={EMPTY} />;
}

function Empty() {
  const t = useEditorText();
  // A FirstSale in the slot wraps the hint; without one the hint stands alone.
  const { FirstSale } = emptyTillSlot;
  const hint = <MutedText style={styles.empty}>{t('order.empty')}</MutedText>;
  return FirstSale ? <FirstSale>{hint}</FirstSale> : hint;
}

/**
 * Created once, so LineList gets the same element on each render.
 */
const EMPTY = <Empty />;

const styles = StyleSheet.create({
  empty: { paddingTop: 64, fontSize: 15, lineHeight: 20, textAlign: 'center' },
});
