/*
 * Shows the area order in a modal sheet, opened with the props that every board action gets. There
 * is no button to save: each move saves by itself, and the chip in the header tells how that went.
 */
import { useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { SaveStatusChip } from '../../kit/settings/SaveStatusChip';
import type { BoardActionProps } from '../actions/actions';
import { AreaOrder } from './AreaOrder';

export function AreaOrderSheet({ outletId, tables, onClose }: BoardActionProps) {
  const t = useT();
  return (
    <ModalSheet
      title={t('areaOrder.title')}
      width={440}
      onClose={onClose}
      headerRight={
        <SaveStatusChip
          labels={{
            saving: t('settings.save.saving'),
            saved: t('settings.status.saved'),
            queued: t('settings.status.queued'),
            failed: t('settings.status.failed'),
          }}
        />
      }
    >
      <AreaOrder outletId={outletId} tables={tables} />
    </ModalSheet>
  );
}
