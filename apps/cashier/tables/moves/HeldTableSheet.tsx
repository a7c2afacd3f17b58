import type { FloorTable } from '@meradin/wire/tables/tables';
import { StyleSheet } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { bookingNote } from '../states/bookingNote';

/** Asks before others sit down at a table that is kept for somebody. */
export function HeldTableSheet(props: {
  table: FloorTable;
  action: string;
  onGo: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const { textSub } = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { table, onClose } = props;
  return (
    <ModalSheet
      open
      title={t('moveTable.reserved.question', { code: table.code })}
      width={440}
      onBack={onClose}
      onClose={onClose}
      footer={<PrimaryCta label={props.action} onPress={props.onGo} style={styles.button} />}
    >
      <Text style={[styles.body, { color: textSub }]}>{bookingNote(table, clockNow(), locale)}</Text>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  body: { paddingBottom: 8, fontSize: 15, lineHeight: 21 },
  button: { flex: 1 },
});
