import { useMemo, useState } from 'react';
import { pickCategoryName } from '../../../api/catalog/categories';
import { useCurrentLang } from '../../../i18n/I18nProvider';
import { langToLocale } from '../../../i18n/lang';
import { clampText } from '../../../i18n/textLimits';
import { FormPart } from '../../../kit/form/FormPart';
import { useMenuCategories } from '../../categories/useMenuCategories';
import { useNewCategory } from '../../categories/useNewCategory';
import { changeDraft } from '../editorStore';
import { quickCreateCategoryNames } from '../itemNames';
import { useDraft } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { CategoryTranslationFields } from './CategoryTranslationFields';
import { ChipChoice } from './ChipChoice';
import { NewChoice } from './NewChoice';

/** Under which chip of the till the item stands. */
export function CategoryPart() {
  const t = useEditorText();
  const locale = langToLocale(useCurrentLang());
  const { categoryId } = useDraft();
  const categories = useMenuCategories();
  const [isTranslated, setTranslated] = useState(false);
  const [en, setEn] = useState('');
  const [zh, setZh] = useState('');
  const options = useMemo(
    () => categories.map((category) => ({ id: category.id, label: pickCategoryName(category, locale) })),
    [categories, locale],
  );

  const { busy, add: make } = useNewCategory((id) => changeDraft({ categoryId: id }));
  const add = async (name: string) => {
    const isAdded = await make(quickCreateCategoryNames(name, en, zh));
    if (isAdded) {
      setEn('');
      setZh('');
    }
    return isAdded;
  };

  return (
    <FormPart label={t('catalogItemEditor.field.category')}>
      <ChipChoice options={options} value={categoryId} onChange={(id) => changeDraft({ categoryId: id })}>
        <NewChoice
          label={t('catalogItemEditor.category.new')}
          limit={(text) => clampText(text, 'categoryName')}
          busy={busy}
          onAdd={add}
        >
          <CategoryTranslationFields
            open={isTranslated}
            onToggle={() => setTranslated(!isTranslated)}
            en={en}
            zh={zh}
            onChangeEn={setEn}
            onChangeZh={setZh}
          />
        </NewChoice>
      </ChipChoice>
    </FormPart>
  );
}
