import { useT } from '../../../i18n/I18nProvider';
import { clampText } from '../../../i18n/textLimits';
import { AutoTranslateButton } from '../../../kit/autoTranslate/AutoTranslateButton';
import { FormPart } from '../../../kit/form/FormPart';
import { TextAreaField } from '../../../kit/form/TextAreaField';
import { TextField } from '../../../kit/form/TextField';
import { changeDraft, getEditing } from '../editorStore';
import { useDraft } from '../useDraft';

export const LANGUAGES = [
  { lang: 'en-US', name: 'nameEn', desc: 'descEn', subtitle: 'subtitleEn' },
  { lang: 'zh-CN', name: 'nameZh', desc: 'descZh', subtitle: 'subtitleZh' },
];

/** A name, a subtitle or a description for guests and cashiers who read another language. */
export function TranslationParts({ of: field }: { of: 'name' | 'desc' | 'subtitle' }) {
  const t = useT();
  const texts = useDraft()[field];
  const fields = LANGUAGES.map(({ lang, [field]: label }) => ({
    lang,
    label: t(`catalogItemEditor.field.${label}`),
    value: texts[lang] ?? '',
    // Two translations arrive at once: each adds to what stands there by then.
    setValue: (text: string) =>
      changeDraft({
        [field]: {
          ...getEditing()?.draft[field],
          [lang]: field === 'desc' ? text : clampText(text, 'itemName'),
        },
      }),
  }));
  // Few items have more than a name.
  if (field !== 'name' && Object.values(texts).every((text) => text.trim() === '')) return null;
  return fields.map(({ lang, label, value, setValue }, index) => (
    <FormPart
      key={lang}
      label={label}
      more={
        index === fields.length - 1 && <AutoTranslateButton source={texts['id-ID'] ?? ''} targets={fields} />
      }
    >
      {field !== 'desc' ? (
        <TextField purpose="itemName" value={value} onChangeText={setValue} accessibilityLabel={label} />
      ) : (
        <TextAreaField
          purpose="note"
          rows={2}
          value={value}
          onChangeText={setValue}
          accessibilityLabel={label}
        />
      )}
    </FormPart>
  ));
}
