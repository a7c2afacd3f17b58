/*
 * Offers a random PIN for a team member, lets it be changed, and saves it through the guarded
 * reset. Once resetStaffPin answers, the form gives way to a second sheet that shows the PIN and
 * whether it was saved or merely queued.
 */
import { PIN_LENGTH } from '@meradin/domain/access/pinLength';
import { shortName } from '@meradin/domain/text/shortName';
import { useState } from 'react';
import { useT } from '../i18n/I18nProvider';
import { useAttempt } from '../kit/load/useAttempt';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { useGuarded } from '../session/approval/useGuarded';
import { NewPinNews } from './NewPinNews';
import { randomPin } from './newPerson';
import { PersonErrorText } from './PersonErrorText';
import { PinForm } from './PinForm';
import { resetStaffPin } from './resetStaffPin';
import type { TeamPerson } from './teamView';

/** Another PIN for someone who forgot theirs, or whose PIN others know. */
export function ResetPinSheet(props: { person: TeamPerson; onBack: () => void; onClose: () => void }) {
  const t = useT();
  // The function itself is passed, so a PIN is drawn on mount and not again at each render.
  const [pin, setPin] = useState(randomPin);
  const [saved, setSaved] = useState<'saved' | 'queued' | null>(null);
  const { busy, error, attempt } = useAttempt();
  const name = shortName(props.person.name);
  // Gates both the button and Enter on the numpad, so a partial PIN is sent by neither.
  const isWhole = pin.length === PIN_LENGTH;
  const guarded = useGuarded('staff.pin.reset', {
    subtitle: t('team.pin.titleTpl', { name }),
    requireOnline: true,
  });
  // The token is optional, as a run may come without an approval. If the reset rejects, saved
  // stays null and the form remains with the same PIN.
  const save = () =>
    void attempt(() =>
      guarded.run(async (approval) => setSaved(await resetStaffPin(props.person.id, pin, approval?.token))),
    );

  if (saved) {
    return (
      // A sheet of its own: the second of two quick presses on “Simpan” doesn't close it.
      <ButtonSheet
        key="saved"
        onClose={props.onClose}
        title={t('team.pin.savedTitle')}
        label={t('team.add.finish')}
        onPress={props.onClose}
      >
        <NewPinNews name={name} pin={pin} isQueued={saved === 'queued'} />
      </ButtonSheet>
    );
  }
  return (
    <ButtonSheet
      busy={busy}
      onClose={props.onClose}
      onBack={props.onBack}
      title={t('team.pin.titleTpl', { name })}
      subtitle={t('team.pin.body')}
      width={560}
      label={t('team.add.save')}
      disabled={!isWhole}
      onPress={save}
    >
      <PinForm pin={pin} onChange={setPin} onEnter={isWhole ? save : undefined} />
      <PersonErrorText error={error} />
    </ButtonSheet>
  );
}
