/*
 * Joins the team list with the sheets that it opens. One useTeamScreen result feeds them all, and
 * each sheet reports back through onChanged, which reloads it. An invitation opens
 * InvitationSheet, and any other person opens PersonSheet.
 */
import { useState } from 'react';
import { useRolePermissions } from '../session/permissions/rolePermissions';
import { useOutletsToRun } from '../session/useOwnOutlets';
import { AddPersonSheet } from './AddPersonSheet';
import { InvitationSheet } from './InvitationSheet';
import { PersonSheet } from './PersonSheet';
import { TeamListView } from './TeamListView';
import type { TeamPerson } from './teamView';
import { useTeamScreen } from './useTeamScreen';

/** Who works here. */
export function TeamTab({ onOpenPerms }: { onOpenPerms: (role: string) => void }) {
  const team = useTeamScreen();
  const perms = useRolePermissions()?.rows ?? null;
  /** Counts those who are being added; null while nobody is. */
  const [adding, setAdding] = useState<number | null>(null);
  // Holds the object that was pressed. A reload doesn't replace it, so an open sheet keeps showing
  // the person as they were when it opened.
  const [person, setPerson] = useState<TeamPerson | null>(null);
  const { view, outlets } = team;
  const own = useOutletsToRun();
  const onChanged = () => void team.reload();
  const close = () => setPerson(null);
  // Adding another person raises the key, say from 0 to 1, which mounts a fresh AddPersonSheet
  // with empty fields. It is offered only the outlets to run, while PersonSheet needs the full
  // list beside them.
  return (
    <>
      <TeamListView team={team} onAdd={() => setAdding(0)} onOpen={setPerson} />
      {view && adding !== null && (
        <AddPersonSheet
          key={adding}
          view={view}
          outlets={own}
          perms={perms}
          onAdded={onChanged}
          onClose={() => setAdding(null)}
          onAnother={() => setAdding(adding + 1)}
        />
      )}
      {view && person?.kind === 'invite' && (
        <InvitationSheet person={person} view={view} onChanged={onChanged} onClose={close} />
      )}
      {view && person && person.kind !== 'invite' && (
        <PersonSheet
          person={person}
          outlets={outlets}
          own={own}
          perms={perms}
          view={view}
          onOpenPerms={onOpenPerms}
          onChanged={onChanged}
          onClose={close}
        />
      )}
    </>
  );
}
