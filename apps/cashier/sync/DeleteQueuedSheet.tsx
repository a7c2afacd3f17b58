import { getPairing } from '../api/device/pairing';
import { DisplayError } from '../api/http/apiError';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { ManagerPinSheet } from '../session/approval/ManagerPinSheet';
import { useManagers } from '../session/approval/useManagers';
import { type DeleteTarget, deleteSheetCopy } from './deleteTarget';

interface DeleteQueuedSheetProps {
  target: DeleteTarget | null;
  onCancel: () => void;
  /** Deletes. When it fails, the sheet says so and stays. */
  onConfirmed: (target: DeleteTarget) => Promise<unknown>;
}

/** Nothing that was entered goes without a manager who has seen what it is. */
export const DeleteQueuedSheet = ({ target, ...sheet }: DeleteQueuedSheetProps) =>
  target && <OpenSheet target={target} {...sheet} />;

function OpenSheet({ target, onCancel, onConfirmed }: DeleteQueuedSheetProps & { target: DeleteTarget }) {
  const t = useT();
  const managers = useManagers();
  const copy = deleteSheetCopy(target, t);
  return (
    <ManagerPinSheet
      open
      danger
      icon={I.Trash}
      title={copy.title}
      subtitle={copy.subtitle}
      hint={copy.body}
      confirmLabel={copy.confirm}
      managers={managers}
      outletId={getPairing()?.outletId ?? ''}
      onCancel={onCancel}
      onAccepted={() =>
        onConfirmed(target).catch((error) => {
          console.warn('sync: nothing was deleted', error);
          throw new DisplayError(t('sync.delete.failed'));
        })
      }
    />
  );
}
