/*
 * Puts a small info button beside a term and opens a sheet that explains it. The term itself picks
 * the texts and the test ids, so a new `ReportTerm` needs a `name` and a `body` among the
 * translations.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { ReportTerm } from './reportTerms';

/** Beside a word that not everybody knows: a tap says what it means. */
export function TermHint({ term }: { term: ReportTerm }) {
  const t = useT();
  const theme = useThemeOnly();
  // Held by each hint for itself, so opening one leaves the others closed.
  const [isOpen, setOpen] = useState(false);
  // Used twice: spoken as part of the button's label, since the icon has no text, and shown as the
  // title of the sheet.
  const name = t(`reports.term.${term}.name`);
  return (
    <>
      <Press
        testID={`term-${term}`}
        label={t('reports.term.a11yTpl', { name })}
        onPress={() => setOpen(true)}
        // As large as a finger, without moving the lines apart.
        reach={12}
        style={styles.hint}
      >
        <I.Info size={16} color={theme.textMuted} />
      </Press>
      <ModalSheet open={isOpen} onClose={() => setOpen(false)} title={name} width={440}>
        <Text testID={`term-${term}-body`} style={styles.body}>
          {t(`reports.term.${term}.body`)}
        </Text>
      </ModalSheet>
    </>
  );
}

const styles = StyleSheet.create({
  hint: { width: 24, height: 20, alignItems: 'center', justifyContent: 'center' },
  body: { paddingBottom: 8, fontSize: 15, lineHeight: 23 },
});
