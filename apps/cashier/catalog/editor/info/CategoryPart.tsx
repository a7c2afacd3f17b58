/*
 * Puts the draft under an existing category, under none, or under a new one typed on the spot. The
 * chosen id lives in the shared draft, while the names being typed come from useTypedCategory,
 * whose add is handed to NewChoice. ChipChoice gets a label for none, so that chip stores the
 * empty id, and tapping the chosen category again keeps it.
 */
import { useMemo, useState } from 'react';
import { pickCategoryName } from '../../../api/catalog/categories';
import { useLocale } from '../../../i18n/I18nProvider';
import { clampText } from '../../../i18n/textLimits';
import { FormPart } from '../../../kit/form/FormPart';
import { useMenuCategories } from '../../categories/useMenuCategories';
import { changeDraft } from '../editorStore';
import { useDraft } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { CategoryTranslationFields } from './CategoryTranslationFields';
import { ChipChoice } from './ChipChoice';
import { NewChoice } from './NewChoice';
import { useTypedCategory } from './useTypedCategory';

/** Under which chip of the till the item stands. */
export function CategoryPart() {
  const t = useEditorText();
  const locale = useLocale();
  const { categoryId } = useDraft();
  const categories = useMenuCategories();
  // Held here and not within NewChoice, whose key changes with categoryId: a remount there would
  // close the translations again.
  const [isTranslated, setTranslated] = useState(false);
  const options = useMemo(
    () => categories.map((category) => ({ id: category.id, label: pickCategoryName(category, locale) })),
    [categories, locale],
  );

  const { typed, type, add, busy } = useTypedCategory();
  // Empties the typed names in all three languages before it stores the id, so that a half-written
  // category doesn't linger beside the one chosen.
  const choose = (id: string) => {
    type({ name: '', en: '', zh: '' });
    changeDraft({ categoryId: id });
  };

  return (
    <FormPart label={t('catalogItemEditor.field.category')}>
      <ChipChoice
        options={options}
        value={categoryId}
        onChange={choose}
        none={t('catalogItemEditor.category.none')}
      >
        <NewChoice
          // Closes once another one is chosen, or this one made.
          key={categoryId}
          label={t('catalogItemEditor.category.new')}
          limit={(text) => clampText(text, 'categoryName')}
          busy={busy}
          initial={typed.name}
          onType={(name) => type({ name })}
          onAdd={add}
        >
          <CategoryTranslationFields
            open={isTranslated}
            onToggle={() => setTranslated(!isTranslated)}
            en={typed.en}
            zh={typed.zh}
            onChangeEn={(en) => type({ en })}
            onChangeZh={(zh) => type({ zh })}
          />
        </NewChoice>
      </ChipChoice>
    </FormPart>
  );
}
