import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { patchCategory, pickCategoryName } from '../../api/catalog/categories';
import { peekCachedOutlets } from '../../api/outlet/outlets';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { clampText } from '../../i18n/textLimits';
import { AutoTranslateButton } from '../../kit/autoTranslate/AutoTranslateButton';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { percentOfBp } from '../../kit/format/percent';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { ProblemText } from '../../kit/text/ProblemText';
import { useToast } from '../../kit/toast/useToast';
import { EditorQuestion } from '../editor/EditorQuestion';
import { filledTexts } from '../editor/itemBodies';
import { UNDO_SEC } from '../menu/itemRemoval';
import { getCatalog } from '../useCatalog';
import { itemWritten } from '../visibilitySignal';
import {
  type CategoryForm,
  closeCategories,
  nameCategory,
  openCategories,
  placeCategory,
} from './categoryForm';
import { taxLost } from './taxLost';
import { useMenuCategories } from './useMenuCategories';

const MAIN = 'id-ID';
const LANGUAGES = [
  { lang: MAIN, labelKey: 'categories.name' },
  { lang: 'en-US', labelKey: 'catalogItemEditor.category.nameEn' },
  { lang: 'zh-CN', labelKey: 'catalogItemEditor.category.nameZh' },
];

/** One category: its names, and the way out of the menu. What stood under it stays there. */
export function CategoryFields({ form }: { form: CategoryForm }) {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const { busy, problem, attempt } = useAttempt({ failedKey: 'categories.failed' });
  const { category, names, parentId } = form;
  const isFnb = useTillOutlet()?.vertical === 'fnb';
  const categories = useMenuCategories();
  const parents = isFnb ? categories.filter(({ id }) => !isWithin(id, category.id, categories)) : [];
  const name = pickCategoryName(category, locale);

  const save = () =>
    attempt(async () => {
      await patchCategory(category.id, {
        name_localized: filledTexts(names),
        ...(parentId !== (category.parent_id ?? '') && { parent_id: parentId || null }),
      });
      itemWritten();
      openCategories();
    });
  const putBack = () =>
    patchCategory(category.id, { archived_at: null }).then(itemWritten, () =>
      toast.show(t('categories.failed'), { tone: 'warn' }),
    );
  const remove = () =>
    attempt(async () => {
      await patchCategory(category.id, { archived_at: new Date().toISOString() });
      itemWritten();
      // The way back lies below any sheet.
      closeCategories();
      toast.show(t('categories.removedTpl', { name }), {
        tone: 'success',
        countdownSec: UNDO_SEC,
        action: { label: t('itemRemoval.undo'), onPress: () => void putBack() },
      });
    });

  const [lostBp, setLost] = useState<number | null>(null);
  const askRemove = () => {
    const lost = taxLost(category.id, { categories, items: getCatalog().items }, peekCachedOutlets() ?? []);
    setLost(lost);
    if (lost === null) void remove();
  };

  const fields = LANGUAGES.map(({ lang, labelKey }) => ({
    lang,
    label: t(labelKey),
    value: names[lang] ?? '',
    setValue: (text: string) => nameCategory(lang, clampText(text, 'categoryName')),
  }));
  return (
    <ButtonSheet
      title={name}
      width={480}
      onBack={openCategories}
      busy={busy}
      onClose={closeCategories}
      beside={
        <GhostButton tone="danger" icon={I.Trash} disabled={busy} onPress={askRemove}>
          {t('categories.remove')}
        </GhostButton>
      }
      label={t('common.save')}
      disabled={!names[MAIN]?.trim()}
      onPress={() => void save()}
    >
      {fields.map(({ lang, label, value, setValue }, at) => (
        <FormPart
          key={lang}
          label={label}
          more={
            at === fields.length - 1 && (
              <AutoTranslateButton source={names[MAIN] ?? ''} targets={fields.slice(1)} />
            )
          }
        >
          <TextField
            purpose="itemName"
            value={value}
            onChangeText={busy ? undefined : setValue}
            accessibilityLabel={label}
          />
        </FormPart>
      ))}
      {parents.length > 0 && (
        <FormPart label={t('categories.partOf')} hint={t('categories.partOfHint')}>
          <View style={styles.parents}>
            {[null, ...parents].map((parent) => (
              <SelectChip
                key={parent?.id ?? ''}
                label={parent ? pickCategoryName(parent, locale) : t('categories.partOfNone')}
                selected={parentId === (parent?.id ?? '')}
                disabled={busy}
                onPress={() => placeCategory(parent?.id ?? '')}
              />
            ))}
          </View>
        </FormPart>
      )}
      <ProblemText style={styles.error}>{problem}</ProblemText>
      <EditorQuestion
        open={lostBp !== null}
        title={t('itemRemoval.needed.titleTpl', { name })}
        body={t('categories.taxLostTpl', { pct: percentOfBp(lostBp ?? 0) })}
        yes={t('categories.remove')}
        no={t('common.cancel')}
        tone="danger"
        onAnswer={(yes) => {
          setLost(null);
          if (yes) void remove();
        }}
      />
    </ButtonSheet>
  );
}

/** Whether a category is another one, or stands below it. */
function isWithin(id: string, above: string, categories: readonly CatalogCategory[]): boolean {
  const seen = new Set<string>();
  for (let at: string | undefined = id; at && !seen.has(at); ) {
    if (at === above) return true;
    seen.add(at);
    at = categories.find((each) => each.id === at)?.parent_id;
  }
  return false;
}

const styles = StyleSheet.create({
  parents: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  error: { fontSize: 14, lineHeight: 20 },
});
