import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import { removePrepaidTime } from '../../api/rental/prepaidTime';
import { useT } from '../../i18n/I18nProvider';
import { timeSpan } from '../../kit/format/timeSpan';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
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
    <ButtonSheet
      width={480}
      title={title}
      subtitle={about}
      busy={isBusy}
      onClose={onClose}
      tone="danger"
      label={title}
      onPress={() =>
        void send(
          (client_event_id, approval) =>
            removePrepaidTime(lot.lot_id, { client_event_id, reason: title }, approval),
          `${props.name} · ${about}`,
        )
      }
    >
      <Note>{t('rental.prepaid.removeHint')}</Note>
      {error && <Note tone="danger">{error}</Note>}
    </ButtonSheet>
  );
}
