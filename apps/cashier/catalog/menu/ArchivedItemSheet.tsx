/*
 * Shows one removed item in a sheet, with a button to bring it back and, for staff with the
 * permission, one to delete it for good. Both ways run through the same attempt, whose busy state
 * blocks the delete button and is handed to the sheet, and whose error is written out below. What
 * is known of the item's use decides whether deletion is offered or replaced by the reasons
 * against it. Deletion goes through a question first; restoring does not.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { fetchItemUsage, purgeItem } from '../../api/catalog/itemWrites';
import { translateApiError } from '../../api/http/translateApiError';
import { useLocale } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { useFetched } from '../../kit/load/useFetched';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { useCan } from '../../session/permissions/useCan';
import { EditorQuestion } from '../editor/EditorQuestion';
import { useEditorText } from '../editor/useEditorText';
import { itemWritten } from '../visibilitySignal';
import { archivedDate } from './archivedDate';
import { inUseReasons, staysForever } from './inUseReasons';
import { useItemRemoval } from './itemRemoval';

/** An item that was taken off the menu: it can come back, or go for good. */
export function ArchivedItemSheet({ item, onClose }: { item: CatalogItem; onClose: () => void }) {
  const t = useEditorText();
  const toast = useToast();
  const name = pickName(item, useLocale());
  const mayDelete = useCan('menu.item.delete');
  const { restore } = useItemRemoval();
  const { busy, error, attempt } = useAttempt();
  // Whether the question before deletion is open. Pressing the delete button does no more than set
  // this.
  const [isAsked, ask] = useState(false);
  // Until it is known, the button stands there: the server refuses what must stay.
  const usage = useFetched(() => fetchItemUsage(item.id), [item.id]);
  // An unknown usage counts as not used. Because the check for undefined is part of this value,
  // the text below can hand usage to inUseReasons once isUsed is true.
  const isUsed = usage !== undefined && staysForever(usage);

  // Closes the sheet when restore answers with something truthy. After any other answer it stays
  // open, so the item is still at hand for another try.
  const bringBack = () => attempt(async () => (await restore(item)) && onClose());
  const deleteForever = () =>
    attempt(async () => {
      // The order matters: if the server refuses, the await throws, and neither the signal, the
      // toast nor the closing happens. The item then stays in the sheet with the error under it.
      await purgeItem(item.id);
      itemWritten();
      toast.show(t('itemRemoval.sheet.deletedTpl', { name }), { tone: 'success' });
      onClose();
    });
  const answer = (yes: boolean) => {
    // Closes the question before the work starts, so that a failure can be read in the sheet
    // beneath it. A no ends here.
    ask(false);
    if (yes) void deleteForever();
  };
  return (
    <ButtonSheet
      busy={busy}
      onClose={onClose}
      title={name}
      subtitle={t('itemRemoval.sheet.hintTpl', { date: archivedDate(item.archived_at) })}
      subtitleLines={2}
      beside={
        mayDelete &&
        !isUsed && (
          <GhostButton
            tone="danger"
            icon={I.Trash}
            disabled={busy}
            onPress={() => ask(true)}
            style={styles.share}
          >
            {t('itemRemoval.sheet.deleteForever')}
          </GhostButton>
        )
      }
      label={t('itemRemoval.sheet.restore')}
      onPress={bringBack}
    >
      {isUsed && (
        <SubText style={styles.used}>
          {t('itemRemoval.sheet.usedTpl', { where: inUseReasons(usage, t) })}
        </SubText>
      )}
      {error !== null && (
        <ProblemText style={styles.error}>
          {translateApiError(error, (key) => t(key, { name }), 'itemRemoval.failedTpl')}
        </ProblemText>
      )}
      <EditorQuestion
        open={isAsked}
        title={t('itemRemoval.sheet.confirmTitleTpl', { name })}
        body={t('itemRemoval.sheet.confirmBody')}
        yes={t('itemRemoval.sheet.deleteForever')}
        no={t('common.cancel')}
        tone="danger"
        onAnswer={answer}
      />
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  used: { fontSize: 14, lineHeight: 20 },
  share: { flex: 1 },
  error: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
