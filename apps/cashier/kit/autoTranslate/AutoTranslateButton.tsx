/*
 * Offers a button that translates one source text into a group of fields owned by the parent.
 * `AutoTranslateButton` decides whether there is a button at all, and `TranslateButton` does the
 * work: a press sends the text with all target languages through `useTranslate`, then hands each
 * translation to the setter of its field. The hook's state drives the spinner, the disabling and
 * the failure line below. Which fields are written is decided when the answer arrives, not when
 * the button is pressed.
 */
import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../icons/I';
import { Spinner } from '../motion/Spinner';
import { Press } from '../Press';
import { ProblemText } from '../text/ProblemText';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { useTranslate, useTranslateAvailable } from './useTranslate';

export interface TranslationField {
  /** The locale of the field, such as "en-US". */
  lang: string;
  value: string;
  setValue: (text: string) => void;
}

interface AutoTranslateButtonProps {
  /**
   * Sent as it is; trimming serves just to see whether there is anything in it.
   */
  source: string;
  targets: readonly TranslationField[];
  /** Also replaces what is already filled in. */
  forceOverwrite?: boolean;
  sourceLang?: string;
}

/** Fills the empty ones of a group of translation fields. Not there when the server doesn't translate. */
export function AutoTranslateButton(props: AutoTranslateButtonProps) {
  // A component of its own, so that its hooks run only while the button is there.
  return useTranslateAvailable() ? <TranslateButton {...props} /> : null;
}

function TranslateButton({
  source,
  targets,
  forceOverwrite = false,
  sourceLang = 'id-ID',
}: AutoTranslateButtonProps) {
  const theme = useThemeOnly();
  const t = useT();
  const { run, state, errorKey } = useTranslate();
  // The answer meets the fields as they are then, with what was typed meanwhile.
  const fields = useRef(targets);
  // Without a dependency list it runs after each render, so the ref holds the latest values and
  // setters. `fill` closes over the `targets` of the render in which it was pressed, and would
  // overwrite what was typed since.
  useLayoutEffect(() => {
    fields.current = targets;
  });

  const loading = state === 'loading';
  const hasSource = source.trim() !== '';
  // One empty field is enough to enable the button; with `forceOverwrite` filled ones don't hold
  // it back.
  const nothingToFill = !forceOverwrite && targets.every(({ value }) => value.trim() !== '');
  // A missing source is told first, even when the fields are full as well.
  const hint = !hasSource ? 'emptySourceHint' : nothingToFill ? 'alreadyFilledHint' : 'title';
  // Being disabled while loading keeps a second request from starting beside the first.
  const disabled = !hasSource || nothingToFill || loading;

  const fill = async () => {
    // Asks for the filled fields' languages too, since one may have been emptied by the time the
    // answer comes.
    const answer = await run({ text: source, from: sourceLang, to: targets.map(({ lang }) => lang) });
    for (const { lang, value, setValue } of fields.current) {
      const translation = answer.translations[lang];
      // If EN is empty and ZH was typed meanwhile, EN gets its translation and ZH stays. A
      // language missing from the answer is left alone, even when overwriting.
      if (translation !== undefined && (forceOverwrite || value.trim() === '')) setValue(translation);
    }
  };

  return (
    <View style={styles.frame}>
      <Press
        label={t('autoTranslate.label')}
        hint={t(`autoTranslate.${hint}`)}
        busy={loading}
        disabled={disabled}
        // The line below tells the failure.
        onPress={() => void fill().catch(() => undefined)}
        reach={{ top: 4, bottom: 4 }}
        style={[styles.button, { borderColor: theme.chipBorder }, disabled && styles.disabled]}
      >
        {loading ? <Spinner size={16} /> : <I.Sparkles size={16} color={theme.textSub} />}
        <Text style={styles.label}>{t(loading ? 'autoTranslate.translating' : 'autoTranslate.label')}</Text>
      </Press>
      {errorKey ? <ProblemText style={styles.failure}>{t(errorKey)}</ProblemText> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { alignItems: 'flex-start', gap: 8 },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    height: 36,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 12,
  },
  disabled: { opacity: 0.5 },
  label: { fontSize: 13, fontWeight: '600' },
  failure: { fontSize: 12.5, lineHeight: 16 },
});
