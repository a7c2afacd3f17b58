import { receiptNamesStaff } from '@meradin/domain/service/receiptNamesStaff';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { typeReceiptStaffRole } from '../../api/outlet/typeSetups';
import { getCachedReceiptConfig } from '../../api/payment/receiptConfig';
import { getServiceTeam } from './useServiceStaff';

/** Whether receipts say who served. */
export const namesStaff = (outlet: Pick<Outlet, 'business_type'> | undefined): boolean =>
  receiptNamesStaff({
    isWanted: getCachedReceiptConfig().showStaff,
    hasRole: typeReceiptStaffRole(outlet?.business_type),
    isTeam: getServiceTeam().isTeam,
  });
