/*
 * Draws the team list inside a LoadFrame: a head with the count and the add button, then people
 * not yet sent, then the groups from groupTeam, and last the archived ones behind a toggle. The
 * data comes from the caller's useTeamScreen; only the toggle is state of its own. Presses on a
 * person or on the add button go up to the parent, which opens the sheets.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { teamSavedAt } from '../api/team/team';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryButton } from '../kit/controls/PrimaryButton';
import { I } from '../kit/icons/I';
import { LoadFrame } from '../kit/load/LoadFrame';
import { SectionLabel } from '../kit/settings/SectionLabel';
import { SettingsCard } from '../kit/settings/SettingsCard';
import { SettingsRow } from '../kit/settings/SettingsRow';
import { SkeletonRows } from '../kit/settings/SkeletonRows';
import { SubText } from '../kit/text/Text';
import { groupTeam } from './groupTeam';
import { PersonRow } from './PersonRow';
import { groupTitle } from './personTexts';
import { roleName } from './teamRoles';
import type { TeamPerson } from './teamView';
import type { useTeamScreen } from './useTeamScreen';

/** Everyone who works here, by where they work. */
export function TeamListView(props: {
  team: ReturnType<typeof useTeamScreen>;
  onAdd: () => void;
  onOpen: (person: TeamPerson) => void;
}) {
  const t = useT();
  const [showArchived, setShowArchived] = useState(false);
  // The view can be missing, for instance before the first load, so each use below checks for it.
  // The unsent list stands apart and can show without a view.
  const { view, state, outlets, unsent, reload } = props.team;
  // Shared by the groups and the archived list, so archived people open the same way as the
  // others. The last flag is worked out within the list passed in, not across the whole team.
  const rows = (people: readonly TeamPerson[]) => (
    <SettingsCard>
      {people.map((person, index) => (
        <PersonRow
          key={person.key}
          person={person}
          last={index === people.length - 1}
          onPress={props.onOpen}
        />
      ))}
    </SettingsCard>
  );
  // Takes view.people alone: the archived and unsent lists aren't added, and without a view it is
  // 0.
  const count = view?.people.length ?? 0;

  // Unsent rows have no onPress, so they can't be opened from here; their key is the id of the
  // client event. Each group carries its title as an accessible label as well, which is how a
  // screen reader, or a test, finds it by name.
  return (
    <LoadFrame
      testID="team"
      state={state}
      onRetry={() => void reload()}
      savedAt={teamSavedAt()}
      errorText={t('team.loadFailed')}
      skeleton={<SkeletonRows rows={5} height={64} />}
    >
      <View style={styles.head}>
        <SubText style={styles.count}>{t('team.countTpl', { count })}</SubText>
        <PrimaryButton icon={I.UserPlus} onPress={props.onAdd}>
          {t('team.add')}
        </PrimaryButton>
      </View>
      {unsent.length > 0 && (
        <>
          <SectionLabel first>{t('team.group.unsent')}</SectionLabel>
          <SettingsCard>
            {unsent.map(({ clientEventId, body }, index) => (
              <SettingsRow
                key={clientEventId}
                icon={I.CloudOff}
                label={body.displayName}
                desc={`${roleName(body.role, t)} · ${t('team.status.unsent')}`}
                last={index === unsent.length - 1}
              />
            ))}
          </SettingsCard>
        </>
      )}
      {view &&
        groupTeam(view.people, outlets).map((group) => (
          <View key={group.key} role="group" aria-label={groupTitle(group, outlets, t)}>
            <SectionLabel first>{groupTitle(group, outlets, t)}</SectionLabel>
            {rows(group.people)}
          </View>
        ))}
      {view && view.archived.length > 0 && (
        <View style={styles.archived}>
          <GhostButton onPress={() => setShowArchived(!showArchived)} style={styles.toggle}>
            {showArchived
              ? t('team.hideArchived')
              : t('team.showArchivedTpl', { count: view.archived.length })}
          </GhostButton>
          {showArchived && rows(view.archived)}
        </View>
      )}
    </LoadFrame>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  count: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  archived: { marginTop: 24, gap: 12 },
  toggle: { alignSelf: 'flex-start' },
});
