import { addAmounts } from '@meradin/domain/money/amounts';
import { View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { fmtIDR } from '../../../kit/format/money';
import { I } from '../../../kit/icons/I';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useParkedOrders } from '../../../submit/parkedOrders';
import { parkedTotal } from '../../../submit/parkedTotal';
import { NoteRow } from '../../NoteRow';
import { endCloseShift } from '../isClosingShift';
import { useTillAtClose } from './tillAtClose';

/** Nobody but this device knows of orders that were put aside on it. */
export function ParkedNote({ outletId }: { outletId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const parked = useParkedOrders(outletId);
  const till = useTillAtClose();
  if (parked.length === 0) return null;
  const amount = fmtIDR(addAmounts(parked.map(parkedTotal)));
  return (
    <View style={{ gap: 8 }}>
      <NoteRow
        tone={theme.tonesGold}
        icon={I.Hold}
        text={t('closeShift.parkedTpl', { n: parked.length, amount })}
      />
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
