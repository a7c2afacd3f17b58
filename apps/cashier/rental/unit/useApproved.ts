import type { AskableKey } from '@meradin/domain/access/askable';
import { useCallback } from 'react';
import { apiErrorCode } from '../../api/http/errors';
import type { WriteOptions } from '../../api/http/request';
import { useT } from '../../i18n/I18nProvider';
import { askManager } from '../../session/approval/askManager';
import { useRights } from '../../session/permissions/useCan';

const ASKS_FOR_PIN = ['manager_override_required', 'capability_denied'];

/** Sends what some may do alone and others with a manager's PIN. Answers false when nobody agreed. */
export function useApproved() {
  const t = useT();
  const may = useRights();
  return useCallback(
    async (
      /** Null for what everybody may do here: then only the server may want a manager. */
      capability: AskableKey | null,
      what: string,
      send: (request: WriteOptions) => Promise<unknown>,
    ): Promise<boolean> => {
      if (!capability || may(capability)) {
        try {
          await send({});
          return true;
        } catch (error) {
          // The owner has changed who may do it, and this till hasn't heard yet.
          if (!capability || !ASKS_FOR_PIN.includes(apiErrorCode(error) ?? '')) throw error;
        }
      }
      const approval = await askManager({
        title: t('rental.pin.title'),
        subtitle: what,
        capability,
        requireOnline: true,
      });
      if (!approval) return false;
      await send({ approval: approval.token });
      return true;
    },
    [t, may],
  );
}
