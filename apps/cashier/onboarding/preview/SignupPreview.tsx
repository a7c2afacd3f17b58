import { businessGroupVertical } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useMemo } from 'react';
import { refreshTypeSetups, useTypeSetups } from '../../api/outlet/typeSetups';
import { useT } from '../../i18n/I18nProvider';
import { useStore } from '../../platform/createStore';
import { newBusiness } from '../../session/signin/setup/setupSlots';
import { SetupReceipt } from './SetupReceipt';

/** The receipt of a business that doesn't exist yet. It bears no tax, since nobody has said anything about one. */
export function SignupPreview() {
  const t = useT();
  const {
    pick: { group, type },
    name,
  } = useStore(newBusiness);
  // Nothing else reads them before there is an account.
  useEffect(() => void refreshTypeSetups(), []);
  const modules = useTypeSetups()?.types.find(({ slug }) => slug === type)?.recommended;
  const outlet = useMemo<Outlet>(
    () => ({
      id: 'new',
      name: '',
      vertical: businessGroupVertical(group),
      business_type: type,
      ...(modules && { modules }),
      tax_confirmed_at: null,
      pbjt_declined_at: null,
      hiburan_config: null,
      archived_at: null,
    }),
    [group, type, modules],
  );
  return (
    <SetupReceipt
      outlet={outlet}
      business={name.trim() || t('setupReceipt.business')}
      cashier={t('setupReceipt.you')}
    />
  );
}
