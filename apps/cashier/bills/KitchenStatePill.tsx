import type { KitchenState } from '@meradin/wire/bills/bills';
import { useT } from '../i18n/I18nProvider';
import { Pill } from '../kit/settings/Pill';
import type { SettingsTone } from '../kit/settings/settingsTone';

const TONES: Partial<Record<KitchenState, SettingsTone>> = {
  pending: 'gold',
  preparing: 'gold',
  ready: 'success',
  cancelled: 'danger',
};

/** How far the kitchen is; "queued" until it knows of the round at all. */
export function KitchenStatePill({ state }: { state: KitchenState | 'queued' }) {
  const t = useT();
  return (
    <Pill dot tone={state === 'queued' ? undefined : TONES[state]}>
      {t(`kitchenState.${state}`)}
    </Pill>
  );
}
