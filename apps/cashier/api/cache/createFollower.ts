/** Keeps something of an outlet current for as long as anybody looks at it, however many they are. Ending twice counts once. */
export function createFollower(start: (outletId: string) => () => void): (outletId: string) => () => void {
  const followed = new Map<string, { count: number; end: () => void }>();
  return (outletId) => {
    const follow = followed.get(outletId) ?? { count: 0, end: start(outletId) };
    follow.count += 1;
    followed.set(outletId, follow);
    let isOver = false;
    return () => {
      if (isOver) return;
      isOver = true;
      follow.count -= 1;
      if (follow.count > 0) return;
      followed.delete(outletId);
      follow.end();
    };
  };
}
