import { useState } from 'react';
import { CustomSelect } from '../forms/CustomSelect';

type ClassFilterBarProps = {
  courseClassList?: { class_id: string; class_name: string }[];
  /** called with an empty string for all classes */
  onSelectClass?: (classId: string) => void;
};

/** Narrows a list to one teaching class; a course with a single class needs no choice. */
export function ClassFilterBar({ courseClassList = [], onSelectClass = () => {} }: ClassFilterBarProps) {
  const [classId, setClassId] = useState('');
  if (courseClassList.length < 2) return null;
  const classes = courseClassList.map(({ class_id, class_name }) => ({ label: class_name, value: class_id }));
  return (
    <CustomSelect
      width="100%"
      data={[{ label: '全部班级', value: '' }, ...classes]}
      value={classId}
      onValueChange={(id) => {
        setClassId(id);
        onSelectClass(id);
      }}
    />
  );
}
