import { useMemo, useRef, useState } from 'react';
import { createCategory, pickCategoryName } from '../../../api/catalog/categories';
import { translateApiError } from '../../../api/http/translateApiError';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useCurrentLang } from '../../../i18n/I18nProvider';
import { langToLocale } from '../../../i18n/lang';
import { clampText } from '../../../i18n/textLimits';
import { FormPart } from '../../../kit/form/FormPart';
import { useToast } from '../../../kit/toast/useToast';
import { useAttempt } from '../../../session/signin/useAttempt';
import { showCategory } from '../../catalogStore';
import { useMenuCategories } from '../../categories/useMenuCategories';
import { notifyTillCatalogWritten } from '../../visibilitySignal';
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
  const toast = useToast();
  const locale = langToLocale(useCurrentLang());
  const { categoryId } = useDraft();
  const categories = useMenuCategories();
  const { busy, attempt } = useAttempt();
  const [isTranslated, setTranslated] = useState(false);
  const [en, setEn] = useState('');
  const [zh, setZh] = useState('');
  // A name that is typed again after a lost answer is the same category.
  const tried = useRef({ names: '', eventId: '' });
  const options = useMemo(
    () => categories.map((category) => ({ id: category.id, label: pickCategoryName(category, locale) })),
    [categories, locale],
  );

  const add = async (name: string) => {
    const names = quickCreateCategoryNames(name, en, zh);
    if (!names) return false;
    let isAdded = false;
    await attempt(async () => {
      const asked = JSON.stringify(names);
      if (tried.current.names !== asked) tried.current = { names: asked, eventId: newClientEventId() };
      try {
        const made = await createCategory({
          name_localized: names,
          client_event_id: tried.current.eventId,
        });
        showCategory(made);
        changeDraft({ categoryId: made.id });
        notifyTillCatalogWritten();
        setEn('');
        setZh('');
        isAdded = true;
      } catch (error) {
        toast.show(translateApiError(error, t, 'catalogItemEditor.errors.saveFailed'), { tone: 'danger' });
      }
    });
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
