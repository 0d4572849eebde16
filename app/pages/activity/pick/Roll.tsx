import { useEffect, useState } from 'react';
import { drawFrom, facesOf } from '#/domain/classroomPick';
import { PickedCard } from './PickedCard';
import type { RunProps } from './usePick';
import { useTicks } from './useTicks';

const FACE = 500;

/** Faces come and go until somebody is picked at random. */
export function Roll({ pick, pool, leave }: RunProps) {
  const [faces, setFaces] = useState(() => facesOf(pool));
  const [isDrawn, setDrawn] = useState(false);

  const draw = async () => {
    const { drawn, turns } = drawFrom(pool, pick.turns);
    setDrawn(true);
    setFaces([drawn]);
    if (!(await pick.take(drawn, turns))) leave();
  };
  useTicks(FACE, pool.length === 1 || isDrawn ? undefined : 'rolling', () => {
    if (faces.length > 1) setFaces(faces.slice(1));
    else void draw();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: nobody waits for lots that are drawn for one
  useEffect(() => {
    if (pool.length === 1) void draw();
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
