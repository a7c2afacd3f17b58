import { useState } from 'react';
import { AddPersonSheet } from './AddPersonSheet';
import { TeamList } from './TeamList';
import { useTeam } from './useTeam';

/** Who works here, and what each may do. */
export function TeamPanel() {
  const team = useTeam();
  /** Counts those who are being added; null while nobody is. */
  const [adding, setAdding] = useState<number | null>(null);
  return (
    <>
      <TeamList team={team} onAdd={() => setAdding(0)} onOpen={() => {}} />
      {adding !== null && team.view && (
        <AddPersonSheet
          key={adding}
          view={team.view}
          outlets={team.outlets}
          perms={null}
          onAdded={() => void team.reload()}
          onClose={() => setAdding(null)}
          onAnother={() => setAdding(adding + 1)}
        />
      )}
    </>
  );
}
