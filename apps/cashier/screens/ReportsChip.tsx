import { useEffect } from 'react';
import { useWindowDimensions } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { GateChip } from '../session/gate/GateBar';
import { hydrateRolePermissions } from '../session/permissions/rolePermissions';
import { useRights } from '../session/permissions/useCan';
import { readReports } from '../shift/readsReports';

const WORDS_FROM = 1000;

/** Cashiers who may see what was sold don't have to count a drawer for it. */
export function ReportsChip() {
  const t = useT();
  const can = useRights();
  const { width } = useWindowDimensions();
  // The till asks for them as well, but isn't there yet.
  useEffect(() => void hydrateRolePermissions(), []);
  if (!can('report.dashboard.view') && !can('report.sales.view')) return null;
  return (
    <GateChip
      icon={I.Chart}
      label={t('sidebar.laporan')}
      iconOnly={width < WORDS_FROM}
      onPress={readReports}
    />
  );
}
