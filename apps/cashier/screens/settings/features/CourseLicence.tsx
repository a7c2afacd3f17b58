/*
 * Asks once whether the courses of an outlet are licensed and stores the answer in its member
 * settings. The card is drawn only while that answer is null, so it goes as soon as the settings
 * carry one. Its button opens a sheet, both answers of the sheet run through `answer`, and
 * `saveAnswer` writes with the version it has just read, so that an answer given elsewhere is not
 * overwritten.
 */
import { percentBp } from '@meradin/domain/bill/outletCharges';
import { kursusOn } from '@meradin/domain/outlet/serviceFeatures';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { apiErrorCode } from '../../../api/http/errors';
import { fetchMemberSettings, patchMemberSettings } from '../../../api/membership/memberSettings';
import { useOutlets } from '../../../api/outlet/useTillOutlet';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { I } from '../../../kit/icons/I';
import { useAttempt } from '../../../kit/load/useAttempt';
import { ButtonSheet } from '../../../kit/modal/ButtonSheet';
import { Note } from '../../../kit/settings/Note';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { trackSave } from '../../../kit/settings/saveStatus';
import { Text } from '../../../kit/text/Text';
import { useToast } from '../../../kit/toast/useToast';
import { useMemberSettings } from '../../../membership/members/useMemberSettings';
import { useRights } from '../../../session/permissions/useCan';

/** Courses with a licence of the local government bear no PPN: somebody has to say once whether these have one. */
export function CourseLicence({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const toast = useToast();
  const can = useRights();
  const settings = useMemberSettings(outlet.id);
  const hasOthers = useOutlets().length > 1;
  const [isOpen, setOpen] = useState(false);
  const { attempt } = useAttempt({ inToast: true });
  // The sheet closes before the save starts. If the save fails, the setting is still null, so the
  // card stays and the question can be opened again. The success toast is kept for an answer that
  // was really stored.
  const answer = (isLicensed: boolean) =>
    attempt(async () => {
      setOpen(false);
      const isNew = await trackSave(saveAnswer(outlet.id, isLicensed));
      if (isNew)
        toast.show(t(isLicensed ? 'kursusLicence.savedYes' : 'kursusLicence.savedNo'), { tone: 'success' });
    });
  // All four must hold. The comparison with null is strict: settings that have not loaded give
  // undefined and do not ask, and a stored false counts as answered.
  const isAsked =
    kursusOn(outlet) &&
    percentBp(outlet.ppn_rate) > 0 &&
    settings?.kursus_pemda_licensed === null &&
    can('settings.tax.edit');
  // Has to stay below the hooks, since React needs the same hooks in the same order on each
  // render.
  if (!isAsked) return null;
  return (
    <View style={styles.ask}>
      <SettingsCard>
        <SettingsRow
          icon={I.Receipt}
          label={t('kursusLicence.title')}
          desc={t('kursusLicence.why')}
          descTone="gold"
          last
          controlEnd
        >
          <GhostButton onPress={() => setOpen(true)}>{t('kursusLicence.answer')}</GhostButton>
        </SettingsRow>
      </SettingsCard>
      {isOpen && (
        <ButtonSheet
          onClose={() => setOpen(false)}
          icon={I.Receipt}
          title={t('kursusLicence.title')}
          subtitle={outlet.name}
          width={520}
          beside={
            <GhostButton onPress={() => void answer(false)} style={styles.button}>
              {t('kursusLicence.no')}
            </GhostButton>
          }
          label={t('kursusLicence.yes')}
          onPress={() => void answer(true)}
        >
          <View style={styles.texts}>
            <Text style={styles.question}>{t('kursusLicence.question')}</Text>
            <Text style={styles.text}>{t('kursusLicence.yesEffect')}</Text>
            <Text style={styles.text}>{t('kursusLicence.noEffect')}</Text>
            {hasOthers && <Text style={styles.text}>{t('kursusLicence.allOutlets')}</Text>}
            <Note tone="gold">{t('kursusLicence.note')}</Note>
          </View>
        </ButtonSheet>
      )}
    </View>
  );
}

/** False when somebody else has answered meanwhile: theirs stays. */
async function saveAnswer(outletId: string, kursus_pemda_licensed: boolean): Promise<boolean> {
  // Reading and writing stand in one function so that a second run starts from a fresh version.
  const save = async () => {
    const { version, kursus_pemda_licensed: said } = await fetchMemberSettings(outletId);
    // Only null means unanswered. A plain truth check would take a stored false for no answer and
    // write over it.
    if (said !== null) return false;
    await patchMemberSettings(outletId, { expected_version: version, kursus_pemda_licensed });
    return true;
  };
  // When the settings changed between the read and the write, `save` runs once more. It then
  // either finds somebody's answer and gives false, or some other field had moved and the new
  // version lets the write through. A second conflict goes on to the caller, like any other error.
  return save().catch((error) =>
    apiErrorCode(error) === 'member_settings_changed' ? save() : Promise.reject(error),
  );
}

const styles = StyleSheet.create({
  ask: { marginBottom: 12 },
  button: { flex: 1 },
  texts: { gap: 10, paddingBottom: 8 },
  question: { fontSize: 17, lineHeight: 24, fontWeight: '700' },
  text: { fontSize: 15, lineHeight: 22 },
});
