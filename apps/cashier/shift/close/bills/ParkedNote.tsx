import { View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { I } from '../../../kit/icons/I';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useParkedOrders } from '../../../submit/parkedOrders';
import { NoteRow } from '../../NoteRow';
import { endCloseShift } from '../isClosingShift';
import { useTillAtClose } from './tillAtClose';

/** Nobody but this device knows of orders that were put aside on it. */
export function ParkedNote({ outletId }: { outletId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const count = useParkedOrders(outletId).length;
  const till = useTillAtClose();
  if (count === 0) return null;
  return (
    <View style={{ gap: 8 }}>
      <NoteRow tone={theme.tonesGold} icon={I.Hold} text={t('closeShift.parkedTpl', { n: count })} />
      {till && (
        <GhostButton
          onPress={() => {
            till.showParked();
            endCloseShift();
          }}
        >
          {t('closeShift.showParked')}
        </GhostButton>
      )}
    </View>
  );
}
