import { View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { I } from '../../../kit/icons/I';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { openView } from '../../../shell/currentView';
import { NoteRow } from '../../NoteRow';
import { endCloseShift } from '../isClosingShift';
import { useTillAtClose } from './tillAtClose';
import { useSeatedNow } from './useSeatedNow';

/** Who came by appointment has no bill yet that would stand among the open ones. */
export function SeatedNote({ outletId }: { outletId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const till = useTillAtClose();
  const names = [...new Set(useSeatedNow(outletId).map(({ contact_name }) => contact_name))];
  if (names.length === 0) return null;
  return (
    <View style={{ gap: 8 }}>
      <NoteRow
        tone={theme.tonesGold}
        icon={I.Calendar}
        text={t('closeShift.seatedTpl', { n: names.length, names: names.join(', ') })}
      />
      {till && (
        <GhostButton
          onPress={() => {
            openView('jadwal');
            endCloseShift();
          }}
        >
          {t('closeShift.showSchedule')}
        </GhostButton>
      )}
    </View>
  );
}
