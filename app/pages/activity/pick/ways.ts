import type { ComponentType } from 'react';
import { colors } from '#/assets/theme';
import { APPOINTED, AT_RANDOM, BY_DRUM, IN_ORDER } from '#/domain/classroomPick';
import type { Routes } from '#/session/routes';
import { DrumFlower } from './DrumFlower';
import { PickList } from './PickList';
import { Roll } from './Roll';
import type { RunProps } from './usePick';

/** One way to pick students or groups. */
export type Way = {
  kind: number;
  title: string;
  /** on the menu */
  icon: number;
  color: string;
  /** stands where nobody is picked yet */
  picture: number;
  /** begins it; groups may have words of their own */
  start: string;
  startGroups?: string;
  /** what it says to an empty class; without it an empty list opens */
  nobody?: string;
  Run: ComponentType<RunProps>;
};

export type PickRoute = keyof Pick<
  Routes,
  'courseRandomPick' | 'courseAppointPick' | 'courseDrumFlower' | 'courseRandomNumber'
>;

export const ways: Record<PickRoute, Way> = {
  courseRandomPick: {
    kind: AT_RANDOM,
    title: '随机选人',
    icon: require('#/assets/img/classroom/pick_random.svg'),
    color: colors.MIDDLEGREEN,
    picture: require('#/assets/img/classroom/nobody_picked.svg'),
    start: '开始随机选人',
    startGroups: '开始随机选组',
    nobody: '课堂中没有成员',
    Run: Roll,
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
    nobody: '没有可以进行活动的学生',
    Run: DrumFlower,
  },
  courseRandomNumber: {
    kind: IN_ORDER,
    title: '随机排位',
    icon: require('#/assets/img/classroom/pick_draw.svg'),
    color: colors.DEEPBLUE,
    picture: require('#/assets/img/classroom/random_order.svg'),
    start: '开始随机排位',
    Run: PickList,
  },
};
