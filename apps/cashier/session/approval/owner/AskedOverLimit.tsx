import { useEffect, useState } from 'react';
import { getPairing } from '../../../api/device/pairing';
import { useT } from '../../../i18n/I18nProvider';
import { SegmentedTabs } from '../../../kit/controls/SegmentedTabs';
import { ManagerPinSheet } from '../ManagerPinSheet';
import { useManagers } from '../useManagers';
import { hostOverLimit, useAskedOverLimit } from './askOverLimit';
import { OwnerCodeSheet } from './OwnerCodeSheet';

/** Where somebody agrees to a discount above the limit, or to another way of payment: at the till with a PIN, or from afar with a code. */
export function AskedOverLimit() {
  const t = useT();
  const asked = useAskedOverLimit();
  const managers = useManagers(asked?.question.capability);
  const [way, setWay] = useState<'pin' | 'code'>('pin');
  useEffect(hostOverLimit, []);
  if (!asked) return null;
  const { question, answer } = asked;
  const tabs = (
    <SegmentedTabs
      fullWidth
      segments={[
        { id: 'pin', label: t('ownerCode.tab.pin') },
        { id: 'code', label: t('ownerCode.tab.code') },
      ]}
      value={way}
      onChange={setWay}
    />
  );
  return way === 'code' ? (
    <OwnerCodeSheet
      question={question}
      tabs={tabs}
      onApproved={(given) => answer({ by: 'owner', ...given })}
      onCancel={() => answer(null)}
    />
  ) : (
    <ManagerPinSheet
      open
      title={question.title}
      subtitle={question.subtitle}
      capability={question.capability}
      requireOnline={question.requireOnline}
      summary={tabs}
      managers={managers}
      outletId={getPairing()?.outletId ?? ''}
      onAccepted={(pin) => answer({ by: 'pin', pin })}
      onCancel={() => answer(null)}
    />
  );
}
