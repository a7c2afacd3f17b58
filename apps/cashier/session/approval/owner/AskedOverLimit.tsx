import { type ReactNode, useEffect, useState } from 'react';
import { getPairing } from '../../../api/device/pairing';
import { useT } from '../../../i18n/I18nProvider';
import { SegmentedTabs } from '../../../kit/controls/SegmentedTabs';
import { ManagerPinSheet } from '../ManagerPinSheet';
import type { ManagerApproval } from '../useManagerPin';
import { useManagers } from '../useManagers';
import { hostOverLimit, useAskedOverLimit } from './askOverLimit';
import { OwnerCodeSheet } from './OwnerCodeSheet';

/** Where somebody agrees to a discount above the limit, or to another way of payment: at the till with a PIN, or from afar with a code. */
export function AskedOverLimit() {
  const t = useT();
  const asked = useAskedOverLimit();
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
    <ByPin
      question={question}
      tabs={tabs}
      onApproved={(pin) => answer({ by: 'pin', pin })}
      onCancel={() => answer(null)}
    />
  );
}

/** Mounted with the question, so that a manager who began to work here a moment ago can answer it, too. */
const ByPin = (props: {
  question: NonNullable<ReturnType<typeof useAskedOverLimit>>['question'];
  tabs: ReactNode;
  onApproved: (pin: ManagerApproval) => void;
  onCancel: () => void;
}) => (
  <ManagerPinSheet
    open
    title={props.question.title}
    subtitle={props.question.subtitle}
    capability={props.question.capability}
    requireOnline={props.question.requireOnline}
    summary={props.tabs}
    managers={useManagers(props.question.capability)}
    outletId={getPairing()?.outletId ?? ''}
    onAccepted={props.onApproved}
    onCancel={props.onCancel}
  />
);
