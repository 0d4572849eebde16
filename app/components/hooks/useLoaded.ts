import { useEffect, useState } from 'react';

/** What belongs to `owner`, as soon as it has come. Another owner starts with nothing; without one nobody is asked. */
export function useLoaded<Data>(owner: string | undefined, load: (owner: string) => Promise<Data>) {
  const [loaded, setLoaded] = useState<{ owner: string; data: Data }>();
  useEffect(() => {
    if (!owner) return;
    let wanted = true;
    void load(owner).then((data) => wanted && setLoaded({ owner, data }));
    return () => {
      wanted = false;
    };
  }, [owner, load]);
  return loaded?.owner === owner ? loaded?.data : undefined;
}
