import { Suspense, useEffect } from 'react';
import { isApiConfigured } from '../api/http/serverAddress';
import { useSetLang, useT } from '../i18n/I18nProvider';
import { LoadingSplash } from '../kit/LoadingSplash';
import { type BootPhase, bootActivities } from './boot/bootPhase';
import { noteRootMount } from './boot/rootMount';
import type { RootParts } from './boot/rootParts';
import { useRootState } from './boot/rootState';
import { runBoot } from './boot/runBoot';
import { TillLoops } from './TillLoops';
import { VersionGate } from './update/VersionGate';

/** Decides once whose device this is, and from then on draws what belongs to the phase. */
export function Root({ parts }: { parts: RootParts }) {
  const setLang = useSetLang();
  const { phase } = useRootState();
  useEffect(() => {
    noteRootMount();
    const run = new AbortController();
    void runBoot(parts, isApiConfigured(), setLang, run.signal);
    return () => run.abort();
  }, [parts, setLang]);

  if (!phase) return <Waiting />;
  return (
    <>
      <VersionGate>
        <Suspense fallback={<Waiting />}>
          <Screen phase={phase} parts={parts} />
        </Suspense>
      </VersionGate>
      <Activities phase={phase} parts={parts} />
      {phase === 'in' && <TillLoops />}
    </>
  );
}

function Screen({ phase, parts }: { phase: BootPhase; parts: RootParts }) {
  const { opensSignup } = useRootState();
  const { account, kitchen, Till } = parts;
  if (phase === 'kitchen' && kitchen) return <kitchen.Display />;
  if (phase === 'kitchenPair' && kitchen) return <kitchen.Pairing />;
  if (!account) return <Waiting />;
  if (phase !== 'in') return <account.SignIn opensSignup={opensSignup} />;
  return (
    <account.Gate>
      <Till />
    </account.Gate>
  );
}

function Activities({ phase, parts }: { phase: BootPhase; parts: RootParts }) {
  const { mountAuthGate: _, ...wanted } = bootActivities(phase);
  const names = (Object.keys(wanted) as (keyof typeof wanted)[]).filter((name) => wanted[name]);
  return names.map((name) => {
    const Activity = parts.activities?.[name];
    return Activity && <Activity key={name} />;
  });
}

function Waiting() {
  const t = useT();
  return <LoadingSplash label={t('shell.starting')} />;
}
