import type { CatalogItem } from '@meradin/wire/catalog/items';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** For the guest who asks what is in it. */
export function AllergensNote({ item }: { item: CatalogItem | undefined }) {
  const theme = useThemeOnly();
  const t = useT();
  if (!item?.allergens?.length) return null;
  const list = item.allergens.map((id) => t(`catalogItemEditor.allergen.${id}`)).join(', ');
  return <Text style={[styles.note, { color: theme.textSub }]}>{t('lineEditor.containsTpl', { list })}</Text>;
}

const styles = StyleSheet.create({ note: { fontSize: 14, lineHeight: 20 } });
