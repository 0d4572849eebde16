/*
 * Describes the four ways to pick as data: what the menu and the start view show, and which
 * component runs the way. The table is keyed by route name, so a screen can find its entry from
 * the route it was opened with. Each `Run` component takes the same `RunProps`, which makes the
 * ways interchangeable for the code that renders them.
 */
import type { ComponentType } from 'react';
import { colors } from '#/assets/theme';
import { APPOINTED, AT_RANDOM, BY_DRUM, RANDOM_ORDER } from '#/domain/classroomPick';
import type { Routes } from '#/session/routes';
import { DrumFlower } from './DrumFlower';
import { PickList } from './PickList';
import { RandomPick } from './RandomPick';
import type { RunProps } from './usePick';

/** One way to pick students or groups. */
export type Way = {
  /**
   * `usePick` compares its kind with these constants to choose the request and whether stars are
   * reset. It also tells apart the two ways that share `PickList`.
   */
  kind: number;
  title: string;
  /** on the menu */
  icon: number;
  color: string;
  /** shown until somebody is picked */
  picture: number;
  /** text of the start button; groups may have their own */
  start: string;
  /**
   * Left out where the way has no separate wording for groups; `start` is the text that remains.
   */
  startGroups?: string;
  /** toast for an empty class; without it an empty list opens */
  emptyText?: string;
  Run: ComponentType<RunProps>;
};

/**
 * `Pick` accepts just keys of `Routes`, so renaming a route there makes this list fail to compile.
 */
export type PickRoute = keyof Pick<
  Routes,
  'courseRandomPick' | 'courseAppointPick' | 'courseDrumFlower' | 'courseRandomNumber'
>;

/**
 * Being a `Record` over `PickRoute`, the table must have an entry for each route named above; a
 * new route without one is a type error.
 */
export const ways: Record<PickRoute, Way> = {
  courseRandomPick: {
    kind: AT_RANDOM,
    title: '随机选人',
    icon: require('#/assets/img/classroom/pick_random.svg'),
    color: colors.MIDDLEGREEN,
    picture: require('#/assets/img/classroom/nobody_picked.svg'),
    start: '开始随机选人',
    startGroups: '开始随机选组',
    emptyText: '课堂中没有成员',
    Run: RandomPick,
  },
  courseAppointPick: {
    kind: APPOINTED,
    title: '指定选人',
    icon: require('#/assets/img/classroom/pick_appoint.svg'),
    color: colors.ORANGE,
    picture: require('#/assets/img/classroom/appoint.svg'),
    start: '开始指定选人',
    startGroups: '开始指定选组',
    Run: PickList,
  },
  courseDrumFlower: {
    kind: BY_DRUM,
    title: '击鼓传花',
    icon: require('#/assets/img/classroom/pick_flower.svg'),
    color: colors.RED,
    picture: require('#/assets/img/classroom/drum_flower.svg'),
    start: '开始击鼓传花',
    emptyText: '没有可以进行活动的学生',
    Run: DrumFlower,
  },
  courseRandomNumber: {
    kind: RANDOM_ORDER,
    title: '随机排位',
    icon: require('#/assets/img/classroom/pick_draw.svg'),
    color: colors.DEEPBLUE,
    picture: require('#/assets/img/classroom/random_order.svg'),
    start: '开始随机排位',
    Run: PickList,
  },
};
