import { useEffect, useRef, useState } from 'react';
import { useBack, useSubmit } from '#/components';
import { pickRandom, randomFaces } from '#/domain/classroomPick';
import { PickedCard } from './PickedCard';
import { useInterval } from './useInterval';
import type { RunProps } from './usePick';

const FACE_MS = 500;

/** Cycles through faces until one of them is picked at random. */
export function RandomPick({ pick, pool, leave }: RunProps) {
  const [faces, setFaces] = useState(() => randomFaces(pool));
  const isDrawn = useRef(false);
  const { submit } = useSubmit();

  const draw = async () => {
    // On a busy phone the timer may fire once more before it is cleared.
    if (isDrawn.current) return;
    isDrawn.current = true;
    const { drawn, turns } = pickRandom(pool, pick.turns);
    setFaces([drawn]);
    if (!(await pick.select(drawn, turns))) leave();
  };
  useBack(leave, !pick.picked);
  useInterval(FACE_MS, pick.picked ? undefined : 'rolling', () => {
    if (faces.length > 1) setFaces(faces.slice(1));
    else submit(draw);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a single candidate is picked at once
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
