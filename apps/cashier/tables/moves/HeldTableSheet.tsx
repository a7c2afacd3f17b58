import type { FloorTable } from '@meradin/wire/tables/tables';
import { StyleSheet } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { SubText } from '../../kit/text/Text';
import { bookingNote } from '../states/bookingNote';

/** Asks before others sit down at a table that is kept for somebody. */
export function HeldTableSheet(props: {
  table: FloorTable;
  action: string;
  onGo: () => void;
  /** They are the ones it is kept for. */
  onSeat?: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  const { table, onSeat, onClose } = props;
  return (
    <ModalSheet
      title={t('moveTable.reserved.question', { code: table.code })}
      width={440}
      onBack={onClose}
      onClose={onClose}
      footer={
        onSeat ? (
          <>
            <GhostButton onPress={props.onGo} style={styles.button}>
              {props.action}
            </GhostButton>
            <PrimaryCta label={t('tables.bookedAreHere')} onPress={onSeat} style={styles.button} />
          </>
        ) : (
          <PrimaryCta label={props.action} onPress={props.onGo} style={styles.button} />
        )
      }
    >
      <SubText style={styles.body}>{bookingNote(table, clockNow(), locale)}</SubText>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  body: { paddingBottom: 8, fontSize: 15, lineHeight: 21 },
  button: { flex: 1 },
});
