import { useT } from '../../../i18n/I18nProvider';
import { clampText } from '../../../i18n/textLimits';
import { AutoTranslateButton } from '../../../kit/autoTranslate/AutoTranslateButton';
import { FormPart } from '../../../kit/form/FormPart';
import { TextField } from '../../../kit/form/TextField';
import { changeDraft, getEditing } from '../editorStore';
import { useDraft } from '../useDraft';

const LANGUAGES = [
  { lang: 'en-US', labelKey: 'catalogItemEditor.field.nameEn' },
  { lang: 'zh-CN', labelKey: 'catalogItemEditor.field.nameZh' },
];

/** For guests and cashiers who read another language. */
export function TranslationParts() {
  const t = useT();
  const { name } = useDraft();
  const fields = LANGUAGES.map(({ lang, labelKey }) => ({
    lang,
    labelKey,
    value: name[lang] ?? '',
    // Two translations arrive at once: each adds to what stands there by then.
    setValue: (text: string) =>
      changeDraft({ name: { ...getEditing()?.draft.name, [lang]: clampText(text, 'itemName') } }),
  }));
  return (
    <>
      {fields.map(({ lang, labelKey, value, setValue }, index) => (
        <FormPart
          key={lang}
          label={t(labelKey)}
          more={
            index === fields.length - 1 && (
              <AutoTranslateButton source={name['id-ID'] ?? ''} targets={fields} />
            )
          }
        >
          <TextField
            purpose="itemName"
            value={value}
            onChangeText={setValue}
            accessibilityLabel={t(labelKey)}
          />
        </FormPart>
      ))}
    </>
  );
}
