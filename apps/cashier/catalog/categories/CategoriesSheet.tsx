import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { patchCategory, pickCategoryName } from '../../api/catalog/categories';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { IconButton } from '../../kit/controls/IconButton';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { ProblemText } from '../../kit/text/ProblemText';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { useEverywhere } from '../../shell/useEverywhere';
import { catalogLists } from '../catalogStore';
import { itemWritten } from '../visibilitySignal';
import { CategoryFields } from './CategoryFields';
import { closeCategories, editCategory, useCategoryForm } from './categoryForm';
import { useMenuCategories } from './useMenuCategories';

/** What the chips above the menu are called, and in which order they stand. */
export function CategoriesSheet() {
  const open = useCategoryForm();
  if (!open) return null;
  return open.form ? <CategoryFields form={open.form} /> : <CategoryList />;
}

function CategoryList() {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const categories = useMenuCategories();
  const countOf = useItemCounts();
  const everywhere = useEverywhere();
  const all = useStore(catalogLists, (lists) => lists?.categories);
  const { busy, problem, attempt } = useAttempt({ failedKey: 'categories.failed' });

  const moveUp = (at: number) =>
    attempt(async () => {
      try {
        const next = categories.toSpliced(at - 1, 2, categories[at]!, categories[at - 1]!);
        for (const [before, { id, display_order }] of next.entries())
          if (display_order !== before + 1) await patchCategory(id, { display_order: before + 1 });
      } finally {
        itemWritten();
      }
    });

  const row = (category: CatalogCategory, at: number) => {
    const name = pickCategoryName(category, locale);
    const count = t('order.itemCountTpl', { n: countOf(category.id) });
    return (
      <View key={category.id} style={[styles.row, { borderColor: theme.rowRule }]}>
        <Press label={name} hint={count} onPress={() => editCategory(category)} style={styles.open}>
          <View style={styles.texts}>
            <Text style={styles.name}>{name}</Text>
            <SubText style={styles.note}>{count}</SubText>
          </View>
          <I.Chevron size={18} color={theme.textMuted} />
        </Press>
        <IconButton
          icon={I.ArrowU}
          label={t('categories.upTpl', { name })}
          disabled={busy || at === 0}
          onPress={() => void moveUp(at)}
          style={at === 0 && styles.hidden}
        />
      </View>
    );
  };
  const removed = (category: CatalogCategory) => {
    const name = pickCategoryName(category, locale);
    const restore = () =>
      attempt(async () => {
        await patchCategory(category.id, { archived_at: null });
        itemWritten();
      });
    return (
      <View key={category.id} style={[styles.row, { borderColor: theme.rowRule }]}>
        <View style={styles.open}>
          <View style={styles.texts}>
            <SubText style={styles.name}>{name}</SubText>
            <MutedText style={styles.note}>{t('categories.removed')}</MutedText>
          </View>
        </View>
        <GhostButton
          disabled={busy}
          accessibilityLabel={t('categories.restoreTpl', { name })}
          onPress={() => void restore()}
        >
          {t('categories.restore')}
        </GhostButton>
      </View>
    );
  };
  return (
    <ModalSheet
      title={t('categories.title')}
      subtitle={everywhere(t('categories.hint'))}
      subtitleLines={3}
      width={480}
      onClose={busy ? undefined : closeCategories}
    >
      {categories.map(row)}
      {(all ?? []).filter(({ id, archived_at }) => archived_at && countOf(id) > 0).map(removed)}
      <ProblemText style={styles.error}>{problem}</ProblemText>
    </ModalSheet>
  );
}

/** How many items stand under each. */
function useItemCounts(): (categoryId: string) => number {
  const items = useStore(catalogLists, (lists) => lists?.items);
  return useMemo(() => {
    const counts = new Map<string, number>();
    for (const { category_id: id = '', archived_at } of items ?? [])
      if (!archived_at) counts.set(id, (counts.get(id) ?? 0) + 1);
    return (id) => counts.get(id) ?? 0;
  }, [items]);
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 4, borderBottomWidth: 1 },
  open: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 60, paddingVertical: 8 },
  texts: { flex: 1 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 18 },
  hidden: { opacity: 0 },
  error: { marginTop: 12, fontSize: 14, lineHeight: 20 },
});
