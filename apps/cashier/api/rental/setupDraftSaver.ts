export interface DraftSaverOptions<Draft> {
  initialVersion: number;
  put: (draft: Draft, baseVersion: number) => Promise<{ version: number }>;
  /** Asked when a save begins, so that the newest draft is sent. */
  getDraft: () => Draft;
  onConflict: (error: unknown) => void;
}

export interface DraftSaver {
  /** True once the server has the draft. */
  save: () => Promise<boolean>;
  version: () => number;
  setVersion: (version: number) => void;
}

/** Saves the draft of a setup one write after the other, each on top of the version that the last one made. */
export function makeDraftSaver<Draft>({
  initialVersion,
  put,
  getDraft,
  onConflict,
}: DraftSaverOptions<Draft>): DraftSaver {
  let version = initialVersion;
  let last: Promise<unknown> = Promise.resolve();

  async function write(): Promise<boolean> {
    try {
      ({ version } = await put(getDraft(), version));
      return true;
    } catch (error) {
      onConflict(error);
      return false;
    }
  }

  return {
    save() {
      const turn = last.then(write, write);
      last = turn;
      return turn;
    },
    version: () => version,
    setVersion(next) {
      version = next;
    },
  };
}
