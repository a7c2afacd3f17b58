/*
 * Lists an item's allergens in the cashier's language, and draws nothing when the item or its list
 * is missing or empty.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SubText } from '../../kit/text/Text';

/** For the guest who asks what is in it. */
export function AllergensNote({ item }: { item: CatalogItem | undefined }) {
  const t = useT();
  if (!item?.allergens?.length) return null;
  // Each id needs a text under catalogItemEditor.allergen, the labels of the item editor.
  const list = item.allergens.map((id) => t(`catalogItemEditor.allergen.${id}`)).join(', ');
  return <SubText style={styles.note}>{t('lineEditor.containsTpl', { list })}</SubText>;
}

const styles = StyleSheet.create({ note: { fontSize: 14, lineHeight: 20 } });
