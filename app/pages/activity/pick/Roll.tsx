import { useEffect, useRef, useState } from 'react';
import { useBack, useSubmit } from '#/components';
import { drawFrom, facesOf } from '#/domain/classroomPick';
import { PickedCard } from './PickedCard';
import type { RunProps } from './usePick';
import { useTicks } from './useTicks';

const FACE = 500;

/** Faces come and go until somebody is picked at random. */
export function Roll({ pick, pool, leave }: RunProps) {
  const [faces, setFaces] = useState(() => facesOf(pool));
  const isDrawn = useRef(false);
  const { submit } = useSubmit();

  const draw = async () => {
    // A busy phone may tick once more before the faces are gone.
    if (isDrawn.current) return;
    isDrawn.current = true;
    const { drawn, turns } = drawFrom(pool, pick.turns);
    setFaces([drawn]);
    if (!(await pick.take(drawn, turns))) leave();
  };
  useBack(leave, !pick.picked);
  useTicks(FACE, pick.picked ? undefined : 'rolling', () => {
    if (faces.length > 1) setFaces(faces.slice(1));
    else submit(draw);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: nobody waits for lots that are drawn for one
  useEffect(() => {
    if (pool.length === 1) submit(draw);
  }, []);

  return (
    <PickedCard
      pick={pick}
      face={faces[0]}
      onBack={() => {
        pick.close();
        leave();
      }}
    />
  );
}
