#pragma once
#include "Values.h"

#include <set>

// All templates of all bundles as authors write them, by name: a template may be like another.
using TemplateSources = std::map<std::string, YAML::Node>;

// Writes one template in the form that the engine reads. Mistakes name object and field; all of them are raised together.
nlohmann::json WriteTemplate(const std::string& name, const TemplateSources& sources, const Schema& schema, ValueWriter& values);

// Returns the components in the template that no header declares: a template may be finished before its code.
std::set<std::string> MissingComponents(const YAML::Node& object, const TemplateSources& sources, const Schema& schema);
