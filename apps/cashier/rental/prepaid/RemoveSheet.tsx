import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import { StyleSheet } from 'react-native';
import { removePrepaidTime } from '../../api/rental/prepaidTime';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { timeSpan } from '../../kit/format/timeSpan';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Note } from '../../kit/settings/Note';
import { useManagerChange } from './useManagerChange';

/** Hours that were written down for the wrong person, or wrongly. */
export function RemoveSheet(props: {
  name: string;
  lot: PrepaidLot;
  onDone: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const { lot, onDone, onClose } = props;
  const title = t('rental.prepaid.remove');
  const about = `${lot.product_name} · ${timeSpan(lot.minutes_left, t)}`;
  const { isBusy, error, send } = useManagerChange(title, onDone);
  return (
    <ModalSheet
      open
      width={480}
      title={title}
      subtitle={about}
      onClose={isBusy ? undefined : onClose}
      footer={
        <PrimaryCta
          tone="danger"
          label={title}
          busy={isBusy}
          onPress={() =>
            void send(
              (client_event_id, approval) =>
                removePrepaidTime(lot.lot_id, { client_event_id, reason: title }, approval),
              `${props.name} · ${about}`,
            )
          }
          style={styles.main}
        />
      }
    >
      <Note>{t('rental.prepaid.removeHint')}</Note>
      {error && <Note tone="danger">{error}</Note>}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ main: { flex: 1 } });
