import { StyleSheet } from 'react-native';
import { patchCategory, pickCategoryName } from '../../api/catalog/categories';
import { translateApiError } from '../../api/http/translateApiError';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { clampText } from '../../i18n/textLimits';
import { AutoTranslateButton } from '../../kit/autoTranslate/AutoTranslateButton';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useAttempt } from '../../session/signin/useAttempt';
import { filledTexts } from '../editor/itemBodies';
import { itemWritten } from '../visibilitySignal';
import { type CategoryForm, closeCategories, nameCategory, openCategories } from './categoryForm';

const MAIN = 'id-ID';
const LANGUAGES = [
  { lang: MAIN, labelKey: 'categories.name' },
  { lang: 'en-US', labelKey: 'catalogItemEditor.category.nameEn' },
  { lang: 'zh-CN', labelKey: 'catalogItemEditor.category.nameZh' },
];
const UNDO_SEC = 5;

/** One category: its names, and the way out of the menu. What stood under it stays there. */
export function CategoryFields({ form }: { form: CategoryForm }) {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { busy, error, attempt } = useAttempt();
  const { category, names } = form;
  const name = pickCategoryName(category, locale);

  const save = () =>
    attempt(async () => {
      await patchCategory(category.id, { name_localized: filledTexts(names) });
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

  const fields = LANGUAGES.map(({ lang, labelKey }) => ({
    lang,
    label: t(labelKey),
    value: names[lang] ?? '',
    setValue: (text: string) => nameCategory(lang, clampText(text, 'categoryName')),
  }));
  return (
    <ModalSheet
      open
      title={name}
      width={480}
      onBack={busy ? undefined : openCategories}
      onClose={busy ? undefined : closeCategories}
      footer={
        <>
          <GhostButton tone="danger" icon={I.Trash} disabled={busy} onPress={() => void remove()}>
            {t('categories.remove')}
          </GhostButton>
          <PrimaryCta
            label={t('common.save')}
            busy={busy}
            disabled={!names[MAIN]?.trim()}
            onPress={() => void save()}
            style={styles.save}
          />
        </>
      }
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
      {error !== null && (
        <Text role="alert" style={[styles.error, { color: theme.tonesRose.fg }]}>
          {translateApiError(error, t, 'categories.failed')}
        </Text>
      )}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ save: { flex: 1 }, error: { fontSize: 14, lineHeight: 20 } });
