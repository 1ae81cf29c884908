/** Each page of the call centre opens with its own, which covers all that the page reads and does. */
export const MAY = {
  seeDashboard: 'ver central dashboard',
  seeQueues: 'ver central colas',
  manageAgents: 'ver central agentes',
  manageCampaigns: 'ver central campanas',
  seeChat: 'ver central chat',
  manageSms: 'ver central sms',
  manageVoicemail: 'ver central voicemail',
  seeHistory: 'ver central cdr',
  manageRecordings: 'ver central recordings',
  seeReports: 'ver central analytics',
  configure: 'ver central config',
  manageTeams: 'ver central teams',
  manageTags: 'ver central tags',
  manageSchedules: 'ver central schedules',
  manageAssistants: 'ver central assistants',
  manageAutomations: 'ver central automations',
} as const
