import { useEffect, useState } from 'react';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { DraftSaveBar } from '../../kit/settings/DraftSaveBar';
import { getSaveBar, useSaveBar } from '../../kit/settings/saveBar';
import { UnsavedSectionSheet } from '../../kit/settings/UnsavedSectionSheet';
import { registerLeaveGuard } from '../../shell/leaveGuard';

/** Saves what was edited on the open page, and asks before it is left without that. */
export function SectionSaveBar() {
  const t = useT();
  const bar = useSaveBar();
  const online = useOnlineStatus() === 'online';
  const [move, setMove] = useState<(() => void) | null>(null);
  useEffect(
    () =>
      registerLeaveGuard((next) => {
        if (!getSaveBar()?.dirty) return false;
        setMove(() => next);
        return true;
      }),
    [],
  );
  const dirty = bar?.dirty ?? false;
  useEffect(() => {
    if (!move || dirty) return;
    setMove(null);
    move();
  }, [move, dirty]);
  if (!bar || !(dirty || bar.saving)) return null;

  return (
    <>
      <DraftSaveBar
        dirty={dirty}
        busy={bar.saving}
        canSave={!bar.incomplete}
        offline={!online}
        detail={bar.detail}
        problem={bar.problem}
        onReset={bar.onCancel}
        onSave={() => void bar.onSave()}
      />
      {move && (
        <UnsavedSectionSheet
          section={bar.scope ?? t('settings.title')}
          saving={bar.saving}
          onStay={() => setMove(null)}
          onDiscard={bar.onCancel}
          onSave={async () => {
            if (!(await bar.onSave())) setMove(null);
          }}
        />
      )}
    </>
  );
}
