/*
 * Fills the school with open courses, together with their teachers, students and one class each.
 * Each row of `open` becomes a course whose id, key, age and openness all follow from its
 * position. New rows therefore belong at the end: other records refer to ids such as `open-2`,
 * which a row put in earlier would move to another course.
 */
import type { Cover } from '../covers';
import { type Course, daysFromNow, type Member, newCourse } from './courses';

/**
 * `teacher` may hold several names separated by "、"; the first is the one in charge.
 */
type Open = [name: string, cover: Cover, department: string, teacher: string, visits: number, students: number];
/** Courses of colleagues that nobody with an account is in. People find them when they look around. */
const open: Open[] = [
  ['概率论与数理统计', 'chart', '数学与统计学院', '何静', 2318, 86],
  ['Python程序设计', 'code', '计算机学院', '刘文涛、蒋欣', 5120, 142],
  ['中国近现代建筑', 'hall', '建筑与艺术学院', '沈知远', 1460, 48],
  ['细胞生物学', 'leaf', '生命科学学院', '罗佳宁', 986, 57],
  ['大学英语视听说', 'globe', '外国语学院', '艾琳', 3275, 120],
  ['机械设计基础', 'gear', '机电工程学院', '郑国强', 742, 64],
  ['人体解剖生理学', 'pulse', '医学院', '顾晓云', 1893, 91],
  ['色彩与构成', 'palette', '建筑与艺术学院', '叶蓁', 1204, 39],
  ['电磁学', 'atom', '物理学院', '韩立新', 1577, 73],
  ['微观经济学', 'chart', '经济管理学院', '邵敏', 2640, 135],
  ['操作系统原理', 'code', '计算机学院', '唐越', 1988, 96],
  ['复变函数', 'curve', '数学与统计学院', '何静', 655, 42],
  ['民法总论', 'hall', '法学院', '程砚秋', 1732, 88],
  ['生态学导论', 'leaf', '生命科学学院', '白露', 534, 31],
  ['跨文化交际', 'globe', '外国语学院', '苏珊', 879, 45],
  ['工程制图', 'gear', '机电工程学院', '邱明', 468, 77],
  ['急救与健康', 'pulse', '医学院', '顾晓云、陆遥', 4213, 150],
  ['量子力学初步', 'atom', '物理学院', '韩立新', 391, 26],
  ['油画鉴赏', 'palette', '建筑与艺术学院', '叶蓁', 0, 0],
  ['数学建模', 'curve', '数学与统计学院', '何静、丁一', 3021, 110],
];
/** Every fifth one is a MOOC and open to everybody; the others are for the school. */
const isMooc = (index: number) => index % 5 === 1;

export function seedOpenCourses() {
  const courses: Course[] = [];
  const members: Member[] = [];
  // The second row, at index 1, becomes `open-2` with the key "100102", is 21 days old and counts
  // as a MOOC.
  open.forEach(([name, cover, department_name, teachers, visit_number, students], index) => {
    const group_id = `open-${index + 1}`;
    // The id is made from the name, so a teacher listed in two rows is the same person in both
    // courses.
    const staff = teachers.split('、').map((nickname) => ({ user_id: `staff-${nickname}`, nickname }));
    courses.push(
      newCourse({
        id: group_id,
        key: String(100101 + index),
        name,
        cover,
        department_name,
        visit_number,
        creator: staff[0]?.user_id ?? '',
        created_at: daysFromNow(-20 - index),
        public_type: isMooc(index) ? '4' : '3',
        course_property: isMooc(index) ? '2' : '1',
      }),
    );
    // The first teacher gets role 3, any others role 4.
    members.push(...staff.map((teacher, place) => ({ ...teacher, group_id, role: place ? 4 : 3 })));
    // Numbering restarts for each course, so `crowd-1` is in every course that has students. With
    // 0 students nobody is added.
    for (let student = 1; student <= students; student++) {
      members.push({ group_id, user_id: `crowd-${student}`, role: 1, class_id: `${group_id}-1` });
    }
  });
  // These ids have to be formed like the `class_id` of the students above, or the class would be
  // empty.
  const classes = courses.map(({ id }) => ({ class_id: `${id}-1`, group_id: id, class_name: '一班' }));
  return { courses, members, classes };
}
