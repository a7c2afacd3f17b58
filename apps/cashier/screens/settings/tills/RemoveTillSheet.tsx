import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { Note } from '../../../kit/settings/Note';
import { AskSheet } from '../../../shell/AskSheet';

/** What becomes of a till that is shut out, before it is. */
export function RemoveTillSheet(props: {
  name: string;
  /** Sales that only this till has; undefined where the server hasn't heard how many. */
  unsent: number | undefined;
  onClose: () => void;
  /** Rejects when the till is still in. */
  onConfirm: () => Promise<void>;
}) {
  const t = useT();
  const { name: subtitle, unsent, ...answers } = props;
  return (
    <AskSheet
      title={t('tills.removeTitle')}
      subtitle={subtitle}
      icon={I.Lock}
      lines={[t('tills.removeNow'), t('tills.removeSales'), t('tills.removeBack')]}
      yes={t('tills.remove')}
      agree={unsent === 0 ? undefined : t('tills.removeAgree')}
      {...answers}
    >
      {unsent !== 0 && (
        <Note tone="gold">
          {unsent === undefined ? t('tills.removeUnknown') : t('tills.removeUnsentTpl', { n: unsent })}
        </Note>
      )}
    </AskSheet>
  );
}
