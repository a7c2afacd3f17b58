import type { StaffSummary } from '@meradin/wire/service/staffSums';
import { View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { requestServiceTransaksi } from '../../shell/serviceRequests';
import { NoteRow } from '../NoteRow';

/** Work that nobody earns anything by yet, and the way to those sales. */
export function UnassignedNote(props: { summary: StaffSummary | undefined; onLeave: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { lines, total } = props.summary?.unassigned ?? { lines: 0, total: 0 };
  if (lines === 0) return null;
  return (
    <View style={{ gap: 8 }}>
      <NoteRow
        tone={theme.tonesGold}
        icon={I.AlertTri}
        text={`${t('payouts.unassignedTpl', { n: lines })}, ${fmtIDR(total)}`}
      />
      <GhostButton
        onPress={() => {
          requestServiceTransaksi();
          props.onLeave();
        }}
      >
        {t('rekap.choosePerson')}
      </GhostButton>
    </View>
  );
}
