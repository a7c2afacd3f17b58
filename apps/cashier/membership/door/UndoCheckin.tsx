/*
 * Asks before a check-in is taken back, and shows in the same sheet what went wrong if it fails.
 */
import { undoCheckin } from '../../api/membership/doorDays';
import { useT } from '../../i18n/I18nProvider';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { endCase } from './doorCases';
import type { CameIn } from './useDoorDay';

/** Two members are called alike, and the wrong one was let in. */
export function UndoCheckin({ one, onClose }: { one: CameIn; onClose: () => void }) {
  const t = useT();
  const { busy, problem, attempt } = useAttempt();
  // The server comes first: if it fails, the two steps after it are skipped, so the case stays at
  // the door and the sheet stays open for another try.
  const undo = async () => {
    await undoCheckin(one.id);
    endCase(one.customerId);
    onClose();
  };
  return (
    <ButtonSheet
      title={t('mbr.door.undoTitle', { name: one.name })}
      subtitle={t('mbr.door.undoHint')}
      width={440}
      busy={busy}
      onClose={onClose}
      label={t('mbr.door.undo')}
      tone="danger"
      onPress={() => void attempt(undo)}
    >
      {problem && <Note tone="danger">{problem}</Note>}
    </ButtonSheet>
  );
}
