import { operation } from '../data/request/operation';
import { reading, service } from '../data/request/service';

export const writers = ['PT_PROJECT_TRACKING_UPD'];
export const readers = ['PT_PROJECT_TRACKING_INQ', ...writers];

export const opportunityList = operation({
  name: 'ProjectTrackingCommon.ProjectList',
  required: ['TQ_LOC'],
});
export const reportList = operation({
  name: 'ProjectTrackingCommon.ProjectReportList',
  required: ['TQ_LOC', 'ROLLUP', 'PROJECT_TYPE'],
  params: { PIPELINE_REPORTS_ONLY: true },
});
export const taskList = operation({
  name: 'ProjectTrackingCommon.ProjectTaskList',
  required: ['PROJECT_CONTROL_NO'],
  count: 'total_count',
});
export const opportunitiesForOrder = operation({
  name: 'ProjectTrackingCommon.ProjectsForOrder',
  count: 'total_count',
});
export const opportunityDetail = operation({ name: 'ProjectTrackingCommon.ProjectDetail', rights: readers });
export const taskDetail = operation({ name: 'ProjectTrackingCommon.ProjectTask', rights: readers });

export const projectTracking = service({
  ...reading({
    summary: operation({ name: 'ProjectTrackingCommon.ProjectReportSummary', rights: readers }),
    orders: operation({ name: 'ProjectTrackingCommon.ProjectOrderList', rights: readers }),
  }),
  create: operation({ name: 'ProjectTrackingCommon.CreateProject', rights: writers }),
  update: operation({ name: 'ProjectTrackingCommon.UpdateProject', rights: writers }),
  createTask: operation({
    name: 'ProjectTrackingCommon.CreateTask',
    required: ['PROJECT_CONTROL_NO'],
    rights: writers,
    options: { failureMessage: 'There was a problem creating the task' },
  }),
  updateTask: operation({ name: 'ProjectTrackingCommon.UpdateTask', rights: writers }),
  linkOrder: operation({ name: 'ProjectTrackingCommon.LinkOrderToProject', rights: writers }),
});
